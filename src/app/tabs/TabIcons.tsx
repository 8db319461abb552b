import Svg, {Circle, Path} from 'react-native-svg';
import {ms, palette} from '@/ui/tokens';

const FOCUSED = palette.brand_1;
const round = {strokeLinecap: 'round', strokeLinejoin: 'round'} as const;

interface TabIconProps {
  focused: boolean;
  /** Of the drawing that is not focused. */
  ink?: string;
}

/** A cube standing on a corner. */
export function ChatTabIcon({focused, ink = palette.icon}: TabIconProps) {
  if (!focused) {
    return (
      <Svg width={ms(24)} height={ms(27)} viewBox="0 0 24 27" fill="none">
        <Path
          d="M10.6 1.7a2.8 2.8 0 0 1 2.8 0l7.7 4.4a2.8 2.8 0 0 1 1.4 2.4v9a2.8 2.8 0 0 1-1.4 2.4l-7.7 4.4a2.8 2.8 0 0 1-2.8 0l-7.7-4.4a2.8 2.8 0 0 1-1.4-2.4v-9a2.8 2.8 0 0 1 1.4-2.4Z"
          stroke={ink}
          strokeWidth={1.7}
        />
        <Path d="m7 10.2 5 2.9 5-2.9M12 13.1v6" stroke={ink} strokeWidth={1.7} {...round} />
      </Svg>
    );
  }
  return (
    <Svg width={ms(28)} height={ms(28)} viewBox="0 0 28 28" fill="none">
      <Path
        d="M12.4 1.9a3.2 3.2 0 0 1 3.2 0l8 4.6a3.2 3.2 0 0 1 1.6 2.8v9.4a3.2 3.2 0 0 1-1.6 2.8l-8 4.6a3.2 3.2 0 0 1-3.2 0l-8-4.6a3.2 3.2 0 0 1-1.6-2.8V9.3a3.2 3.2 0 0 1 1.6-2.8Z"
        fill={FOCUSED}
      />
      <Path d="m8.8 11 5.2 3 5.2-3M14 14v6.2" stroke={palette.white} strokeWidth={2} {...round} />
    </Svg>
  );
}

/** An envelope. */
export function EmailTabIcon({focused, ink = palette.icon}: TabIconProps) {
  const color = focused ? FOCUSED : ink;
  return (
    <Svg
      width={ms(28)}
      height={ms(28)}
      viewBox="0 0 28 28"
      fill="none"
      strokeWidth={1.7}
      strokeLinecap="round"
    >
      <Path
        d="M6.3 5.8h15.4a2.8 2.8 0 0 1 2.8 2.8v10.8a2.8 2.8 0 0 1-2.8 2.8H6.3a2.8 2.8 0 0 1-2.8-2.8V8.6a2.8 2.8 0 0 1 2.8-2.8Z"
        stroke={color}
        fill={focused ? color : 'none'}
      />
      <Path d="m8 10.6 4.7 3.8a2 2 0 0 0 2.6 0l4.7-3.8" stroke={focused ? palette.white : color} />
    </Svg>
  );
}

/** A document with a cut corner. */
export function FileTabIcon({focused, ink = palette.icon}: TabIconProps) {
  if (!focused) {
    return (
      <Svg width={ms(28)} height={ms(28)} viewBox="0 0 28 28" fill="none">
        <Path
          d="M16.3 3.3H8.8a2.8 2.8 0 0 0-2.8 2.8v15.8a2.8 2.8 0 0 0 2.8 2.8h10.4a2.8 2.8 0 0 0 2.8-2.8V9Z M16.3 3.3V7.6a1.4 1.4 0 0 0 1.4 1.4H22"
          stroke={ink}
          strokeWidth={1.7}
          {...round}
        />
        <Path d="M10.3 14.2h7.4M10.3 18.6h7.4" stroke={ink} strokeWidth={1.7} {...round} />
      </Svg>
    );
  }
  return (
    <Svg width={ms(18)} height={ms(23)} viewBox="0 0 18 23" fill="none">
      <Path
        d="M3 0h7.7a1.6 1.6 0 0 1 1.1.5l5.7 5.7a1.6 1.6 0 0 1 .5 1.1V20a3 3 0 0 1-3 3H3a3 3 0 0 1-3-3V3a3 3 0 0 1 3-3Z"
        fill={FOCUSED}
      />
      <Path d="M4.7 12h8.6M4.7 16.5h8.6" stroke={palette.white} strokeWidth={1.8} {...round} />
    </Svg>
  );
}

/** A house in front of a tall building. */
export function CustomerTabIcon({focused}: TabIconProps) {
  const line = {
    stroke: focused ? FOCUSED : palette.text_1,
    strokeWidth: focused ? '1.5' : '1.667',
    ...round,
  };
  return (
    <Svg width={ms(28)} height={ms(28)} viewBox="0 0 28 28" fill="none">
      <Path d="M12 10.5V5.2A1.7 1.7 0 0 1 13.7 3.5h7.1a1.7 1.7 0 0 1 1.7 1.7V24.5" {...line} />
      <Path d="M16 8h2.5M17.5 12.5h1M17.5 17h1" {...line} />
      <Path d="m5.5 15.8 4.75-3.7L15 15.8v8.7H5.5Z" {...line} fill={focused ? FOCUSED : 'none'} />
      <Path d="M3 24.5h22" {...line} />
    </Svg>
  );
}

/** A round speech bubble with two eyes. */
export function AliTmTabIcon({focused, ink = palette.icon}: TabIconProps) {
  const eye = {cy: 13.6, r: 1.5, fill: focused ? palette.white : ink};
  return (
    <Svg width={ms(28)} height={ms(28)} viewBox="0 0 28 28" fill="none">
      <Path
        d="M14 3.5A10.5 10.5 0 1 1 9.1 23.3l-5.2 1 1-5.1A10.5 10.5 0 0 1 14 3.5Z"
        fill={focused ? FOCUSED : 'none'}
        stroke={focused ? FOCUSED : ink}
        strokeWidth={1.7}
        {...round}
      />
      <Circle cx={10.4} {...eye} />
      <Circle cx={17.6} {...eye} />
    </Svg>
  );
}

import Svg, {Circle, Path, Rect} from 'react-native-svg';

import {palette} from '@/ui/tokens';

const stroke = {fill: 'none', strokeWidth: 1.8, strokeLinecap: 'round', strokeLinejoin: 'round'} as const;

interface IconProps {
  color: string;
}

export function HandsetIcon({color, size = 24}: IconProps & {size?: number}) {
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24">
      <Rect x={6.5} y={2.5} width={11} height={19} rx={2.6} stroke={color} {...stroke} />
      <Path d="M10.8 18.4h2.4" stroke={color} {...stroke} />
    </Svg>
  );
}

export function EnvelopeIcon({color}: IconProps) {
  return (
    <Svg width={24} height={24} viewBox="0 0 24 24">
      <Rect x={3} y={5} width={18} height={14} rx={2.6} stroke={color} {...stroke} />
      <Path d="m3.8 7 6.9 5.3a2.1 2.1 0 0 0 2.6 0L20.2 7" stroke={color} {...stroke} />
    </Svg>
  );
}

/** Two speech bubbles with eyes. */
export function WechatIcon({color}: IconProps) {
  return (
    <Svg width={24} height={24} viewBox="0 0 24 24">
      <Path
        d="M16.4 9.4C16 6.4 13.1 4 9.5 4 5.6 4 2.5 6.7 2.5 10c0 1.8.9 3.4 2.4 4.5l-.5 2.1 2.5-1.2c.9.4 2 .6 3.1.6"
        stroke={color}
        {...stroke}
      />
      <Path
        d="M21.5 14.5c0 1.5-.8 2.8-2 3.7l.4 1.8-2.1-1c-.6.2-1.3.4-2 .4-3.2 0-5.8-2.2-5.8-4.9s2.6-5 5.8-5 5.7 2.3 5.7 5Z"
        stroke={color}
        {...stroke}
      />
      <Path d="M7.2 8.4h.01M11.6 8.4h.01M14 13.4h.01M17.6 13.4h.01" stroke={color} {...stroke} />
    </Svg>
  );
}

/** An empty ring, or a filled disc with a tick. */
export function AgreementCircle({color, checked}: IconProps & {checked: boolean}) {
  return (
    <Svg width={16} height={16} viewBox="0 0 16 16">
      <Circle cx={8} cy={8} r={7.25} stroke={color} strokeWidth={1.5} fill={checked ? color : 'none'} />
      {checked && <Path d="m4.9 8.2 2.2 2.2 4.1-4.5" stroke={palette.white} {...stroke} />}
    </Svg>
  );
}

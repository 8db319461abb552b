import Svg, {Path} from 'react-native-svg';
import {palette} from '../tokens';
import {lineIcon, solidIcon} from './glyph';
import type {IconProps} from './types';

export const User01 = lineIcon({
  grid: 14,
  color: palette.text_1,
  width: 1.05,
  opacity: 0.5,
  path: 'M9.4 4.5a2.4 2.4 0 1 1-4.8 0 2.4 2.4 0 0 1 4.8 0ZM2.5 12.2c.2-2.4 2-3.9 4.5-3.9s4.3 1.5 4.5 3.9',
});

export const Contact = lineIcon({
  grid: 20,
  color: palette.text_1,
  width: 1.33,
  path: 'M5.5 2.7h9a2.8 2.8 0 0 1 2.8 2.8v9a2.8 2.8 0 0 1-2.8 2.8h-9a2.8 2.8 0 0 1-2.8-2.8v-9a2.8 2.8 0 0 1 2.8-2.8ZM12.4 8a2.4 2.4 0 1 1-4.8 0 2.4 2.4 0 0 1 4.8 0ZM5.9 17c.2-2.5 1.8-4 4.1-4s3.9 1.5 4.1 4',
});

export const UserAdd = lineIcon({
  grid: 16,
  color: palette.white,
  width: 1.14286,
  path: 'M8.9 5a2.6 2.6 0 1 1-5.2 0 2.6 2.6 0 0 1 5.2 0ZM1.5 13.5c.2-2.7 2.1-4.3 4.8-4.3s4.6 1.6 4.8 4.3M12.7 5.2v3.8M10.8 7.1h3.8',
});

/** The star is drawn finer than the person. */
export function UserStar({size = 20}: IconProps) {
  return (
    <Svg
      width={size}
      height={size}
      viewBox="0 0 20 20"
      fill="none"
      strokeLinecap="round"
      strokeLinejoin="round"
    >
      <Path
        d="M11.3 6.2a3.3 3.3 0 1 1-6.6 0 3.3 3.3 0 0 1 6.6 0ZM2 17c.2-3.2 2.6-5.2 6-5.2.7 0 1.3.1 1.9.2"
        stroke={palette.text_1}
        strokeWidth={1.66667}
      />
      <Path
        d="M14.7 11l1 2 2.2.3-1.6 1.55.4 2.2-2-1.05-2 1.05.4-2.2-1.6-1.55 2.2-.3 1-2Z"
        stroke={palette.text_1}
        strokeWidth={1.33}
      />
    </Svg>
  );
}

const BACK_PERSON =
  'M17.5 4a5 5 0 0 1 0 10 .85.85 0 0 1 0-1.7 3.3 3.3 0 0 0 0-6.6.85.85 0 0 1 0-1.7ZM21.6 16.05a9.25 8.25 0 0 1 4.65 7.15.85.85 0 0 1-1.7 0 7.55 6.55 0 0 0-3.7-5.66.85.85 0 0 1 .75-1.49Z';

export const Team = solidIcon({
  grid: 28,
  color: palette.text_1,
  path:
    'M11 4a5 5 0 1 0 0 10 5 5 0 0 0 0-10Zm0 1.7a3.3 3.3 0 1 1 0 6.6 3.3 3.3 0 0 1 0-6.6Z' +
    'M1.75 23.2a9.25 8.25 0 0 1 18.5 0 .85.85 0 0 1-1.7 0 7.55 6.55 0 0 0-15.1 0 .85.85 0 0 1-1.7 0Z' +
    BACK_PERSON,
});

export const TeamSelected = solidIcon({
  grid: 28,
  color: palette.brand_1,
  path:
    'M11 4a5 5 0 1 0 0 10 5 5 0 0 0 0-10Z' +
    'M1.75 23.2a9.25 8.25 0 0 1 18.5 0 .85.85 0 0 1-.85.85H2.6a.85.85 0 0 1-.85-.85Z' +
    BACK_PERSON,
});

export function Crown({
  size = 16,
  color = palette.white,
  strokeColor = palette.white,
}: IconProps & {strokeColor?: string}) {
  return (
    <Svg width={size} height={size} viewBox="0 0 16 16" fill="none">
      <Path
        d="M2.3 4.4 5.3 6.6 8 2.8l2.7 3.8 3-2.2-1.2 6H3.5l-1.2-6Z"
        fill={color}
        stroke={strokeColor}
        strokeWidth={1.67}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
      <Path d="M3.5 13.4h9" stroke={strokeColor} strokeWidth={1.67} strokeLinecap="round" />
    </Svg>
  );
}

import Svg, {Path} from 'react-native-svg';
import {palette} from '../tokens';
import {lineIcon} from './glyph';
import type {IconProps} from './types';

export const LeftReturn = lineIcon({
  grid: 24,
  color: palette.text_1,
  width: 1.667,
  keepsColor: true,
  path: 'M19.5 12h-15M11 5.5 4.5 12l6.5 6.5',
});

export const DoubleRightArrow = lineIcon({
  grid: 20,
  color: palette.pink,
  width: 1,
  path: 'm4.75 5 5 5-5 5M10.25 5l5 5-5 5',
});

export const Download = lineIcon({
  grid: 16,
  color: palette.text_1,
  width: 1.14286,
  path: 'M8 2.5v7.7M4.8 7 8 10.2 11.2 7M2.8 13.4h10.4',
});

export const RightTopCircle = lineIcon({
  grid: 20,
  color: palette.text_1,
  width: 1.5,
  path: 'M17.5 10a7.5 7.5 0 1 1-15 0 7.5 7.5 0 0 1 15 0ZM7.6 12.4l4.8-4.8M8.4 7.6h4v4',
});

export const ArrowExpand = lineIcon({
  grid: 16,
  color: palette.text_1,
  width: 1.667,
  path: 'M9.6 2.8h3.6v3.6M6.4 13.2H2.8V9.6',
});

export const ShareIOSExport = lineIcon({
  grid: 20,
  color: palette.text_1,
  width: 1.33,
  path: 'M10 12.2V2.8M6.8 6 10 2.8 13.2 6M6.7 8.8H5A1.5 1.5 0 0 0 3.5 10.3v5.4A1.5 1.5 0 0 0 5 17.2h10a1.5 1.5 0 0 0 1.5-1.5v-5.4A1.5 1.5 0 0 0 15 8.8h-1.7',
});

export const ArrowLeftMd = lineIcon({
  grid: 12,
  color: palette.brand_1,
  width: 1.67,
  path: 'M10 6H2M5.2 2.8 2 6l3.2 3.2',
});

export const ArrowRightMd = lineIcon({
  grid: 12,
  color: palette.brand_1,
  width: 1.67,
  path: 'M2 6h8M6.8 2.8 10 6 6.8 9.2',
});

/** A curved arrow; its grid leaves room around the 1024 units for the thick stroke. */
export function Sharing({size = 20, color = '#262626'}: IconProps) {
  return (
    <Svg width={size} height={size} viewBox="-80 -80 1184 1184" fill="none">
      <Path
        d="M600 352V136l376 344-376 344V608C380 600 190 690 64 888 72 590 270 360 600 352Z"
        stroke={color}
        strokeWidth={100}
        strokeLinejoin="round"
      />
    </Svg>
  );
}

/** Points from a popover to what it belongs to; always 6 × 12. */
export function PopoverArrow(_props: IconProps) {
  return (
    <Svg width={6} height={12} viewBox="0 0 6 12" fill="none">
      <Path d="M0 6 6 0v12Z" fill={palette.white} fillOpacity={0.8} />
    </Svg>
  );
}

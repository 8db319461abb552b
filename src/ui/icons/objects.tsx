import Svg, {Path} from 'react-native-svg';
import {palette} from '../tokens';
import {lineIcon} from './glyph';
import type {IconProps} from './types';

export const Global = lineIcon({
  grid: 20,
  color: palette.white,
  width: 1.5,
  path: 'M17.5 10a7.5 7.5 0 1 1-15 0 7.5 7.5 0 0 1 15 0ZM2.7 10h14.6M10 2.5c2.1 2 3.2 4.6 3.2 7.5s-1.1 5.5-3.2 7.5c-2.1-2-3.2-4.6-3.2-7.5s1.1-5.5 3.2-7.5Z',
});

export const QrCode = lineIcon({
  grid: 21,
  color: palette.text_1,
  width: 1.667,
  keepsColor: true,
  path: 'M3 3h5.5v5.5H3ZM12.5 3H18v5.5h-5.5ZM3 12.5h5.5V18H3ZM12.5 12.5h2M18 12.5v2.2M12.5 15.5V18M15.5 18H18',
});

const SCREEN_AND_PHONE =
  'M15.5 19.5H5.5a2 2 0 0 1-2-2V7a2 2 0 0 1 2-2h15a2 2 0 0 1 2 2v1.5M11.5 19.5v4M8 23.5h7.5M19.7 12h3.6a1.7 1.7 0 0 1 1.7 1.7v8.1a1.7 1.7 0 0 1-1.7 1.7h-3.6a1.7 1.7 0 0 1-1.7-1.7v-8.1a1.7 1.7 0 0 1 1.7-1.7ZM21.3 20.5h.4';

export const DesktopClient = lineIcon({
  grid: 28,
  color: palette.text_1,
  width: 1.667,
  keepsColor: true,
  path: SCREEN_AND_PHONE,
});

export const DownloadDesktop = lineIcon({
  grid: 28,
  color: palette.text_1,
  width: 1.667,
  path: SCREEN_AND_PHONE,
});

export const Gift = lineIcon({
  grid: 20,
  color: palette.text_1,
  width: 1.66667,
  path: 'M3.9 10.2v5.8a1.3 1.3 0 0 0 1.3 1.3h9.6a1.3 1.3 0 0 0 1.3-1.3v-5.8M2.7 6.7h14.6v3.5H2.7ZM10 6.7v10.6M10 6.7C9.3 4.2 8 2.7 6.5 2.7a2 2 0 0 0 0 4H10ZM10 6.7c.7-2.5 2-4 3.5-4a2 2 0 0 1 0 4H10Z',
});

export const Phone = lineIcon({
  grid: 14,
  color: palette.text_1,
  width: 1,
  opacity: 0.5,
  path: 'M4.9 2.3 5.9 4.5c.2.4.1.8-.2 1.1l-.8.8a7 7 0 0 0 2.7 2.7l.8-.8c.3-.3.7-.4 1.1-.2l2.2 1c.4.2.6.6.6 1-.1 1.1-1 1.9-2.2 1.9A8.1 8.1 0 0 1 2 3.9c0-1.2.8-2.1 1.9-2.2.4 0 .8.2 1 .6Z',
});

export const DoubleQuotes = lineIcon({
  grid: 20,
  color: palette.text_1,
  width: 1.33,
  path: 'M8.3 10.7H4.7a1 1 0 0 1-1-1V6.5a1 1 0 0 1 1-1h2.6a1 1 0 0 1 1 1v4.7c0 1.8-1 2.9-2.8 3.3M16.3 10.7h-3.6a1 1 0 0 1-1-1V6.5a1 1 0 0 1 1-1h2.6a1 1 0 0 1 1 1v4.7c0 1.8-1 2.9-2.8 3.3',
});

export const FileEdit = lineIcon({
  grid: 20,
  color: palette.text_1,
  width: 1.33,
  path: 'M8.5 17.3H5a1.5 1.5 0 0 1-1.5-1.5V4.2A1.5 1.5 0 0 1 5 2.7h6.3l3.9 3.9v1.5M11.3 2.7v3.9h3.9M11.3 17.3l.5-2.3 4-4a1.27 1.27 0 0 1 1.8 1.8l-4 4-2.3.5Z',
});

export const FileBlank = lineIcon({
  grid: 24,
  color: palette.text_1,
  width: 1.667,
  path: 'M13.5 3H7a2 2 0 0 0-2 2v14a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2V8.5L13.5 3ZM13.5 3v5.5H19',
});

export const ChatCircle = lineIcon({
  grid: 14,
  color: palette.text_1,
  width: 1.33,
  path: 'M7 2a5 5 0 1 1-2.2 9.5l-2.8.5.6-2.6A5 5 0 0 1 7 2Z',
});

export const Sparkle = lineIcon({
  grid: 20,
  color: palette.pink,
  width: 1.67,
  path: 'M8.5 2.5c.7 4 2 5.3 6 6-4 .7-5.3 2-6 6-.7-4-2-5.3-6-6 4-.7 5.3-2 6-6ZM15.3 13.3c.3 1.3.7 1.7 2 2-1.3.3-1.7.7-2 2-.3-1.3-.7-1.7-2-2 1.3-.3 1.7-.7 2-2Z',
});

export const Building04 = lineIcon({
  grid: 20,
  color: palette.brand_1,
  width: 1.33,
  path: 'M3.7 17V4.2a1.2 1.2 0 0 1 1.2-1.2h5.7a1.2 1.2 0 0 1 1.2 1.2V17M11.8 9.3h3.3a1.2 1.2 0 0 1 1.2 1.2V17M2.3 17h15.4M6.5 6.5H9M6.5 9.8H9M6.5 13.1H9',
});

export const Mail = lineIcon({
  grid: 14,
  color: palette.text_1,
  width: 1,
  opacity: 0.5,
  path: 'M2.9 2.9h8.2a1.2 1.2 0 0 1 1.2 1.2v5.8a1.2 1.2 0 0 1-1.2 1.2H2.9a1.2 1.2 0 0 1-1.2-1.2V4.1a1.2 1.2 0 0 1 1.2-1.2ZM2 3.6l4.3 3.5a1.1 1.1 0 0 0 1.4 0L12 3.6',
});

export const ShieldCheck = lineIcon({
  grid: 14,
  color: palette.brand_1,
  width: 1,
  path: 'M7 1.7l4.4 1.5v3.6c0 2.6-1.7 4.6-4.4 5.6-2.7-1-4.4-3-4.4-5.6V3.2L7 1.7ZM5.1 7l1.4 1.4 2.5-2.7',
});

export const Box04 = lineIcon({
  grid: 14,
  color: palette.text_1,
  width: 1.05,
  opacity: 0.5,
  path: 'M7 1.7l4.7 2.6v5.4L7 12.3 2.3 9.7V4.3L7 1.7ZM2.5 4.4 7 6.9l4.5-2.5M7 6.9v5.2M4.6 3l4.6 2.6',
});

/** A report sheet; `color` is the sheet's, its tab and rows keep theirs. */
export function Report({size = 32, color = palette.brand_1}: IconProps) {
  return (
    <Svg width={size} height={size} viewBox="0 0 32 32" fill="none">
      <Path d="M21 12h5.333a1.667 1.667 0 0 1 1.667 1.667V24.5a3.5 3.5 0 0 1-3.5 3.5H21Z" fill="#20BC9F" />
      <Path
        d="M6.667 4h14.666A2.667 2.667 0 0 1 24 6.667V24.5c0 1.4.2 2.5.5 3.5H7.5A3.5 3.5 0 0 1 4 24.5V6.667A2.667 2.667 0 0 1 6.667 4Z"
        fill={color}
      />
      {REPORT_ROWS.map(({y, opacity}) => (
        <Path
          key={y}
          d={`M8.66683 ${y - 1.33333}a1.33333 1.33333 0 1 0 0 2.66666 1.33333 1.33333 0 0 0 0-2.66666ZM11.8335 ${y - 1.33333}h7a.5.5 0 0 1 .5.5v1.66667a.5.5 0 0 1-.5.5h-7a.5.5 0 0 1-.5-.5v-1.66667a.5.5 0 0 1 .5-.5Z`}
          fill={palette.white}
          fillOpacity={opacity}
        />
      ))}
    </Svg>
  );
}

const REPORT_ROWS = [
  {y: 12.0003, opacity: 1},
  {y: 16.0003, opacity: 0.5},
  {y: 20.0003, opacity: 0.3},
];

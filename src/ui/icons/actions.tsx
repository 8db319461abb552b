import Svg, {Path} from 'react-native-svg';
import {palette} from '../tokens';
import {lineIcon, solidIcon} from './glyph';
import type {IconProps} from './types';

export const ModalClose = lineIcon({
  grid: 16,
  color: palette.text_1,
  width: 1.667,
  keepsColor: true,
  path: 'm3.5 3.5 9 9M12.5 3.5l-9 9',
});

export const Copy = lineIcon({
  grid: 20,
  color: palette.white,
  width: 1.5,
  path: 'M9.2 7.2h5.6a2 2 0 0 1 2 2v5.6a2 2 0 0 1-2 2H9.2a2 2 0 0 1-2-2V9.2a2 2 0 0 1 2-2ZM12.8 7.2v-2a2 2 0 0 0-2-2H5.2a2 2 0 0 0-2 2v5.6a2 2 0 0 0 2 2h2',
});

export const SearchMagnifyingGlass = lineIcon({
  grid: 20,
  color: palette.text_1,
  width: 1.33,
  path: 'M14.8 9A5.8 5.8 0 1 1 3.2 9a5.8 5.8 0 0 1 11.6 0ZM13.2 13.2l3.8 3.8',
});

export const Filter = lineIcon({
  grid: 20,
  color: palette.text_1,
  width: 1.33,
  path: 'M3.2 4.2h13.6l-5.2 6.4v4.4l-3.2 1.6v-6L3.2 4.2Z',
});

export const TrashEmpty = lineIcon({
  grid: 20,
  color: palette.text_1,
  width: 1.33,
  path: 'M3.5 5.6h13M7.5 5.6V4.2a1 1 0 0 1 1-1h3a1 1 0 0 1 1 1v1.4M5 5.6l.7 9.9a1.5 1.5 0 0 0 1.5 1.4h5.6a1.5 1.5 0 0 0 1.5-1.4l.7-9.9',
});

export const Check = lineIcon({
  grid: 12,
  color: '#334052',
  width: 1.67,
  path: 'M2.5 2v4.5A2.5 2.5 0 0 0 5 9h5',
});

export const ThinkingFinished = solidIcon({
  grid: 10,
  size: 20,
  color: palette.text_1,
  opacity: 0.3,
  keepsColor: true,
  evenOdd: true,
  path: 'M5 0a5 5 0 1 0 0 10A5 5 0 0 0 5 0Zm2.4 4.1L4.85 6.65a.5.5 0 0 1-.7 0L2.6 5.1a.5.5 0 1 1 .7-.7l1.2 1.2 2.2-2.2a.5.5 0 0 1 .7.7Z',
});

export const FailedIcon = solidIcon({
  grid: 1024,
  size: 16,
  color: '#E86666',
  keepsColor: true,
  evenOdd: true,
  path: 'M512 32a480 480 0 1 0 0 960 480 480 0 0 0 0-960Zm0 208a56 56 0 0 1 56 59l-14 270a42 42 0 0 1-84 0l-14-270a56 56 0 0 1 56-59Zm0 424a60 60 0 1 1 0 120 60 60 0 0 1 0-120Z',
});

const TICK = 'm4.4 8.3 2.5 2.5 4.7-5.2';

export function CheckBox({size = 16}: IconProps) {
  return (
    <Svg width={size} height={size} viewBox="0 0 16 16" fill="none">
      <Path
        d="M4 .5h8A3.5 3.5 0 0 1 15.5 4v8a3.5 3.5 0 0 1-3.5 3.5H4A3.5 3.5 0 0 1 .5 12V4A3.5 3.5 0 0 1 4 .5Z"
        stroke={palette.black}
        strokeOpacity={0.08}
        strokeWidth={1}
      />
      <Path d={TICK} stroke={palette.white} strokeWidth={2} strokeLinecap="round" strokeLinejoin="round" />
    </Svg>
  );
}

export function CheckBoxChecked({size = 16}: IconProps) {
  return (
    <Svg width={size} height={size} viewBox="0 0 16 16" fill="none">
      <Path
        d="M4 0h8a4 4 0 0 1 4 4v8a4 4 0 0 1-4 4H4a4 4 0 0 1-4-4V4a4 4 0 0 1 4-4Z"
        fill={palette.brand_1}
      />
      <Path d={TICK} stroke={palette.white} strokeWidth={2} strokeLinecap="round" strokeLinejoin="round" />
    </Svg>
  );
}

/** Strikes out a price: as wide as asked, always 15 high. */
export function DeleteLine({size = 175, color = '#DF6363'}: IconProps) {
  return (
    <Svg width={size} height={15} viewBox="0 0 175 15" fill="none">
      <Path
        d="M3 3.5 172 11.5M3 4.5a1 1 0 1 1 0-2 1 1 0 0 1 0 2ZM172 12.5a1 1 0 1 1 0-2 1 1 0 0 1 0 2Z"
        stroke={color}
        strokeWidth={2}
        strokeLinecap="round"
      />
    </Svg>
  );
}

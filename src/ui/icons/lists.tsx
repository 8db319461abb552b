import {palette} from '../tokens';
import {lineIcon} from './glyph';
import type {IconProps} from './types';

const DetailLines = lineIcon({
  grid: 20,
  color: palette.text_1,
  width: 1.33,
  opacity: 0.5,
  path: 'M3.5 5.5h13M3.5 10h13M3.5 14.5h8',
});

/** Screens pass an empty colour for "the usual one". */
export function DetailList({size, color}: IconProps) {
  return <DetailLines size={size} color={color || undefined} />;
}

export const SortAscending = lineIcon({
  grid: 20,
  color: palette.text_1,
  width: 1.33,
  path: 'M3 4.8h8M3 10h5.5M3 15.2h3M14.5 4.8v10.4M11.9 12.6l2.6 2.6 2.6-2.6',
});

export const SelectMultiple = lineIcon({
  grid: 20,
  color: palette.text_1,
  width: 1.33,
  path: 'M5 6.8h6.4a2 2 0 0 1 2 2v6.4a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2V8.8a2 2 0 0 1 2-2ZM5.7 12l1.8 1.8 3.2-3.5M6.8 4A1.8 1.8 0 0 1 8.3 3.1H15a2 2 0 0 1 2 2v6.5a1.8 1.8 0 0 1-.9 1.5',
});

export const ListUnordered = lineIcon({
  grid: 20,
  color: palette.brand_1,
  width: 1.67,
  path: 'M7.5 5H17M7.5 10H17M7.5 15H17M3.3 5h.01M3.3 10h.01M3.3 15h.01',
});

export const ListAdd = lineIcon({
  grid: 20,
  color: palette.brand_1,
  width: 1.67,
  path: 'M3 5h14M3 10h14M3 15h5M14.5 12.7v4.6M12.2 15h4.6',
});

export const Label = lineIcon({
  grid: 20,
  color: palette.text_1,
  width: 1.33,
  path: 'M10.2 3H4a1 1 0 0 0-1 1v6.2a1.5 1.5 0 0 0 .44 1.06l5.3 5.3a1.5 1.5 0 0 0 2.12 0l5.7-5.7a1.5 1.5 0 0 0 0-2.12l-5.3-5.3A1.5 1.5 0 0 0 10.2 3ZM6.7 6.7h.01',
});

export const LabelPlus = lineIcon({
  grid: 14,
  color: palette.text_2,
  width: 1.05,
  opacity: 1,
  path: 'M12 6.6 8 2.6A1.4 1.4 0 0 0 7 2.2H3a.8.8 0 0 0-.8.8v4a1.4 1.4 0 0 0 .4 1l4 4M4.9 4.9h.01M10.3 8.3v4M8.3 10.3h4',
});

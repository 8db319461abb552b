import {parseServerTime} from '@/core/time';
import type {FileItem} from '@/workspace/types';

const DAY_MS = 86_400_000;
const UNKNOWN = '未知';
const RECENT = ['今天', '昨天', '2天前', '一周前'];

const midnightOf = (date: Date) => new Date(date.getFullYear(), date.getMonth(), date.getDate()).getTime();

/** How long ago a file was changed, by calendar days; older files go by their month. */
export function getTimeGroup(updatedAt: string | undefined): string {
  const date = updatedAt ? parseServerTime(updatedAt) : undefined;
  if (!date || Number.isNaN(date.getTime())) return UNKNOWN;
  // A day of 23 hours, as clocks change in summer, still is one.
  const days = Math.round((midnightOf(new Date()) - midnightOf(date)) / DAY_MS);
  if (days <= 2) return RECENT[Math.max(days, 0)] ?? UNKNOWN;
  return days <= 7 ? '一周前' : `${date.getMonth() + 1}月`;
}

export type FileGroups = Map<string, FileItem[]>;

function groupBy(files: readonly FileItem[], labelOf: (file: FileItem) => string): FileGroups {
  const groups: FileGroups = new Map();
  for (const file of files) {
    const label = labelOf(file);
    const group = groups.get(label);
    if (group) group.push(file);
    else groups.set(label, [file]);
  }
  return groups;
}

/** Recent days first, then the months from December down, then files without a readable time. */
function placeOf(label: string): number {
  const recent = RECENT.indexOf(label);
  if (recent >= 0) return recent;
  return label === UNKNOWN ? Infinity : 100 - parseInt(label, 10);
}

export const groupItemsByTime = (files: readonly FileItem[]): FileGroups =>
  new Map(
    [...groupBy(files, file => getTimeGroup(file.updated_at))].toSorted(
      ([one], [other]) => placeOf(one) - placeOf(other),
    ),
  );

/** The companies stand in the order of their first file. */
export const groupItemsByCompany = (files: readonly FileItem[]): FileGroups =>
  groupBy(files, ({company_name}) => company_name || '未分组');

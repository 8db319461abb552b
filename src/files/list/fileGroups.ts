import {getCurrentDate, parseServerTime} from '@/core/time';
import type {FileItem} from '@/state/workspace/types';

const UNKNOWN = '未知';
/** Groups by calendar days, with the number of days that each reaches back. */
const RECENT: readonly (readonly [label: string, days: number])[] = [
  ['今天', 0],
  ['昨天', 1],
  ['2天前', 2],
  ['一周前', 7],
];

/** UTC as the server writes it, with or without its "Z". Such texts stand in the order of their times. */
const SERVER_TIME =
  /^(?:19[7-9]|2\d\d)\d-(?:0[1-9]|1[0-2])-(?:0[1-9]|[12]\d|3[01])T(?:[01]\d|2[0-3])(?::[0-5]\d){2}[\d.]*Z?$/;

interface Period {
  label: string;
  start: Date;
  /** The start as the server would write it. */
  from: string;
}

const periodOf = (label: string, start: Date): Period => ({
  label,
  start,
  from: start.toISOString().slice(0, 19),
});

/** The year is named where it is not this one. */
const monthOf = (date: Date, thisYear: number) =>
  `${date.getFullYear() === thisYear ? '' : `${date.getFullYear()}年`}${date.getMonth() + 1}月`;

function monthBefore({start}: Period, thisYear: number): Period {
  const lastMoment = new Date(start.getTime() - 1);
  const month = new Date(lastMoment.getFullYear(), lastMoment.getMonth());
  return periodOf(monthOf(month, thisYear), month);
}

/**
 * Gives each time its group. The calendar is worked out once, and a time is only compared with it:
 * to read ten thousand dates takes longer than to show the list.
 */
function createTimeGrouping(today: string): (updatedAt: string | undefined) => string {
  const [year = 0, month = 1, day = 1] = today.split('-').map(Number);
  const calendar = RECENT.map(([label, days]) => periodOf(label, new Date(year, month - 1, day - days)));
  let place = 0;

  // Files come nearly in the order of their times, so the search goes on from the period of the one before.
  function groupOf(time: string): string {
    while (place > 0 && time >= calendar[place - 1]!.from) place -= 1;
    while (time < calendar[place]!.from) {
      calendar[place + 1] ??= monthBefore(calendar[place]!, year);
      place += 1;
    }
    return calendar[place]!.label;
  }

  return updatedAt => {
    if (!updatedAt) return UNKNOWN;
    if (SERVER_TIME.test(updatedAt)) return groupOf(updatedAt);
    const date = parseServerTime(updatedAt);
    if (Number.isNaN(date.getTime())) return UNKNOWN;
    return calendar.find(({start}) => date >= start)?.label ?? monthOf(date, year);
  };
}

/** How long ago a file was changed; older files go by their month. For code around the app. */
export const getTimeGroup = (updatedAt: string | undefined): string =>
  createTimeGrouping(getCurrentDate())(updatedAt);

type FileGroups = Map<string, FileItem[]>;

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

/** Recent days first, then the months from the latest back, then files without a readable time. */
function placeOf(label: string, thisYear: number): number {
  if (label === UNKNOWN) return Infinity;
  const recent = RECENT.findIndex(([name]) => name === label);
  if (recent >= 0) return recent - RECENT.length;
  const [month = 0, year = thisYear] = label
    .split('年')
    .map(part => parseInt(part, 10))
    .reverse();
  return (thisYear - year) * 12 + 12 - month;
}

/** `today` is a date such as "2024-05-01". */
export function groupItemsByTime(files: readonly FileItem[], today = getCurrentDate()): FileGroups {
  const groupOf = createTimeGrouping(today);
  const groups = groupBy(files, ({updated_at}) => groupOf(updated_at));
  const thisYear = parseInt(today, 10);
  return new Map([...groups].sort(([one], [other]) => placeOf(one, thisYear) - placeOf(other, thisYear)));
}

/** The companies stand in the order of their first file. */
export const groupItemsByCompany = (files: readonly FileItem[]): FileGroups =>
  groupBy(files, ({company_name}) => company_name || '未分组');

import type {FileItem} from '@/state/workspace/types';
import {getTimeGroup, groupItemsByCompany, groupItemsByTime} from './fileGroups';

beforeEach(() => jest.useFakeTimers({now: new Date(2026, 2, 10, 0, 5)}));
afterEach(() => jest.useRealTimers());

/** A local time as the server writes it, in UTC and with microseconds. */
const serverTime = (...date: [number, number, number, number, number]) =>
  new Date(...date).toISOString().replace('Z', '456');

it.each([
  ['in the future', serverTime(2026, 2, 11, 9, 0), '今天'],
  ['some minutes ago', serverTime(2026, 2, 10, 0, 1), '今天'],
  ['yesterday evening', serverTime(2026, 2, 9, 23, 50), '昨天'],
  ['two calendar days ago', serverTime(2026, 2, 8, 23, 59), '2天前'],
  ['three days ago', serverTime(2026, 2, 7, 12, 0), '一周前'],
  ['seven days ago', serverTime(2026, 2, 3, 0, 0), '一周前'],
  ['eight days ago', serverTime(2026, 2, 2, 23, 59), '3月'],
  ['a year ago', serverTime(2025, 2, 5, 12, 0), '2025年3月'],
  ['at a time with a zone', '2026-03-10T00:30:00+14:00', '昨天'],
  ['at a time with a zone, long ago', '1969-05-05T12:00:00Z', '1969年5月'],
  ['at no known time', 'bald', '未知'],
  ['on a day that there is not', '2026-13-45T00:00:00', '未知'],
  ['never', undefined, '未知'],
])('puts a file changed %s into its group', (_when, time, label) => {
  expect(getTimeGroup(time)).toBe(label);
});

const file = (id: number, more: Partial<FileItem>) => ({id, ...more}) as FileItem;
const shape = (groups: Map<string, FileItem[]>) =>
  [...groups].map(([label, files]) => [label, files.map(({id}) => id)]);

it('orders recent days, then the months of this and of older years, then files without a time', () => {
  const times = [
    'bald',
    serverTime(2025, 11, 1, 12, 0),
    serverTime(2026, 1, 1, 12, 0),
    serverTime(2026, 2, 9, 12, 0),
    serverTime(2026, 2, 9, 11, 0),
    new Date(2025, 11, 31, 23, 59).toISOString(),
    serverTime(2024, 11, 1, 12, 0),
    serverTime(2026, 0, 1, 12, 0),
  ];
  expect(shape(groupItemsByTime(times.map((updated_at, id) => file(id, {updated_at}))))).toEqual([
    ['昨天', [3, 4]],
    ['2月', [2]],
    ['1月', [7]],
    ['2025年12月', [1, 5]],
    ['2024年12月', [6]],
    ['未知', [0]],
  ]);
});

it('keeps the order of companies', () => {
  const names = ['Nord', '', 'Acme', 'Nord'];
  expect(shape(groupItemsByCompany(names.map((company_name, id) => file(id, {company_name}))))).toEqual([
    ['Nord', [0, 3]],
    ['未分组', [1]],
    ['Acme', [2]],
  ]);
});

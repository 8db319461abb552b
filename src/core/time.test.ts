import {
  formatDesktopRelativeTimestamp,
  formatEmailTimestamp,
  formatRelativeOrFullTimestamp,
  formatRFC2822Timestamp,
  formatShortTimestamp,
  formatUtcToLocal,
  getCurrentDate,
  normalizeUtcTimestamp,
  parseServerTime,
} from './time';

const SECOND = 1000;

// Days and hours are local, so that the cases hold in every time zone.
const at = (day: number, hour: number, minute = 0) => new Date(2026, 0, day, hour, minute);

afterEach(() => jest.useRealTimers());

it.each([
  ['2024-05-01T10:00:00.123456', '2024-05-01T10:00:00.123Z'],
  ['2024-05-01T10:00:00.12', '2024-05-01T10:00:00.12Z'],
  ['2024-05-01T10:00:00', '2024-05-01T10:00:00Z'],
  ['2024-05-01T10:00:00+08:00', '2024-05-01T10:00:00+08:00'],
  ['2024-05-01T10:00:00-0530', '2024-05-01T10:00:00-0530'],
  ['2024-05-01T10:00:00z', '2024-05-01T10:00:00z'],
  ['2024-05-01T10:00:00.123456+00:00', '2024-05-01T10:00:00.123456+00:00'],
])('reads %s as UTC unless it has a zone', (text, normalized) => {
  expect(normalizeUtcTimestamp(text)).toBe(normalized);
});

it.each([
  ['2024-05-01T10:00:00.123456', '2024-05-01T10:00:00.123Z'],
  ['2024-05-01T10:00:00.123456+00:00', '2024-05-01T10:00:00.123Z'],
  ['2024-05-01 18:00:00+0800', '2024-05-01T10:00:00.000Z'],
  ['2024-05-01T04:30:00-05:30', '2024-05-01T10:00:00.000Z'],
  ['2024-05-01', '2024-05-01T00:00:00.000Z'],
])('reads %s on every engine alike', (text, iso) => {
  expect(parseServerTime(text).toISOString()).toBe(iso);
});

it.each([
  [at(9, 8, 5).toISOString(), '1-9 08:05'],
  [at(9, 8, 5).toISOString().replace('Z', '456'), '1-9 08:05'],
  [at(0, 23, 59).toISOString(), '2025-12-31 23:59'],
  ['soon', undefined],
  [null, undefined],
])('writes %s shortly, with the year where it is another', (text, label) => {
  jest.useFakeTimers({now: at(10, 0)});
  expect(formatShortTimestamp(text)).toBe(label);
});

describe('relative labels', () => {
  // now, then, and the labels: message, desktop, mail, approval
  it.each([
    ['in a minute', at(9, 8), at(9, 8, 1), '刚刚', '刚刚', '刚刚', '刚刚'],
    ['59 s ago', at(9, 8), new Date(+at(9, 8) - 59 * SECOND), '刚刚', '刚刚', '刚刚', '刚刚'],
    ['60 s ago', at(9, 8), at(9, 7, 59), '1分钟前', '1分钟前', '1分钟前', '1分钟前'],
    [
      '1 ms within the hour',
      at(9, 8),
      new Date(+at(9, 7) + 1),
      '59分钟前',
      '59分钟前',
      '59分钟前',
      '59分钟前',
    ],
    ['an hour ago', at(9, 8), at(9, 7), '2026/01/09 07:00:00', '07:00:00', '07:00', '今天 07:00:00'],
    [
      'last evening',
      at(9, 8),
      at(8, 20),
      '2026/01/08 20:00:00',
      '昨天 20:00:00',
      '昨天 20:00',
      '昨天 20:00:00',
    ],
    [
      'yesterday, 46 h ago',
      at(9, 23),
      at(8, 1),
      '2026/01/08 01:00:00',
      '1天前',
      '昨天 01:00',
      '2026/01/08 01:00:00',
    ],
    [
      'two evenings ago',
      at(9, 0, 10),
      at(7, 22),
      '2026/01/07 22:00:00',
      '1天前',
      '1天前',
      '2026/01/07 22:00:00',
    ],
    [
      'seven days ago',
      at(9, 8),
      at(2, 8),
      '2026/01/02 08:00:00',
      '7天前',
      '2026/01/02',
      '2026/01/02 08:00:00',
    ],
    [
      'longer ago',
      at(9, 8),
      new Date(+at(2, 8) - 1),
      '2026/01/02 07:59:59',
      '2026/01/02',
      '2026/01/02',
      '2026/01/02',
    ],
  ])('%s', (_when, now, then, message, desktop, mail, approval) => {
    jest.useFakeTimers({now});
    const text = then.toISOString();
    expect([
      formatRelativeOrFullTimestamp(text),
      formatDesktopRelativeTimestamp(then),
      formatEmailTimestamp(text),
      formatRFC2822Timestamp(text),
    ]).toEqual([message, desktop, mail, approval]);
  });

  it('goes by the reference time that it is given', () => {
    const then = at(9, 8);
    expect(formatRelativeOrFullTimestamp(then, at(9, 8, 5))).toBe('5分钟前');
    expect(formatRFC2822Timestamp(then.toISOString(), at(9, 8, 5))).toBe('5分钟前');
  });

  it('reads a server time without a zone as UTC and a mail date without one as local', () => {
    const now = new Date('2026-01-05T08:01:30Z');
    expect(formatRelativeOrFullTimestamp('2026-01-05T08:00:00.123456', now)).toBe('1分钟前');
    expect(formatRFC2822Timestamp('2026-01-05T08:00:00', new Date(2026, 0, 5, 8, 2))).toBe('2分钟前');
    expect(formatRFC2822Timestamp('Mon, 05 Jan 2026 16:00:00 +0800 (CST)', now)).toBe('1分钟前');
  });
});

it('writes a local time by a pattern, each token once', () => {
  const text = new Date(2024, 0, 5, 11, 4, 5).toISOString().slice(0, -1);
  expect(formatUtcToLocal(text)).toBe('2024-01-05 11:04');
  expect(formatUtcToLocal(text, 'yyyy/mm/dd hh:MM:ss')).toBe('2024/01/05 11:04:05');
  expect(formatUtcToLocal(text, 'dd.mm. mm')).toBe('05.01. mm');
});

it('gives today as the device sees it', () => {
  jest.useFakeTimers({now: at(3, 0, 5)});
  expect(getCurrentDate()).toBe('2026-01-03');
});

it('shows nothing for no time, and a text that is no time as it stands', () => {
  const labels = [
    formatRelativeOrFullTimestamp,
    formatDesktopRelativeTimestamp,
    formatEmailTimestamp,
    formatRFC2822Timestamp,
    formatUtcToLocal,
  ];
  expect(labels.map(format => format(''))).toEqual(['', '', '', '', '']);
  // Some engines take "Lot 7" for a day in July.
  expect(labels.map(format => format('Lot 7'))).toEqual(Array(5).fill('Lot 7'));
  expect(formatRelativeOrFullTimestamp(new Date(NaN))).toBe('');
});

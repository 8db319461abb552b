import {
  buildTrendBarHeights,
  formatAnalyticsMonthLabel,
  formatEstimatedAvailableDays,
  formatPointsChange,
  getPointsDetailItemCount,
  getTrendTicks,
  hasLinkedChat,
} from './pointsDetail';

it.each([
  [1234.6, '+1,235'],
  [-2.5, '-2'],
  [0, '0'],
  [-0.4, '0'],
])('writes a change of %d as %s', (change, text) => expect(formatPointsChange(change)).toBe(text));

it.each([
  [12.5, '~13 天'],
  [null, '--'],
  [Infinity, '--'],
])('writes an estimate of %s days as %s', (days, text) =>
  expect(formatEstimatedAvailableDays(days)).toBe(text),
);

it.each([
  ['2025-03', '3月'],
  ['2025-13', '2025-13'],
  ['三月', '三月'],
])('labels the month %s as %s', (month, label) => expect(formatAnalyticsMonthLabel(month)).toBe(label));

it.each([
  [3.6, 4],
  [0, 0],
  [-1, undefined],
  ['3', undefined],
])('counts %j items as %s', (item_count, count) => {
  expect(getPointsDetailItemCount({points_change: 0, detail: {item_count: item_count as number}})).toBe(
    count,
  );
});

it('takes chat 0 for a chat', () => {
  expect([0, null].map(chat_id => hasLinkedChat({points_change: 0, detail: {chat_id}}))).toEqual([
    true,
    false,
  ]);
});

it('scales bars to the largest, and draws none where all are 0', () => {
  const month = {month: '2025-03', consumed_points: 50, credited_points: 200};
  expect(buildTrendBarHeights(month, 200, 120)).toEqual({consumedHeight: 30, creditedHeight: 120});
  expect(buildTrendBarHeights(month, 0, 120)).toEqual({consumedHeight: 0, creditedHeight: 0});
});

it.each([
  [0, []],
  [3, [1, 2, 3]],
  [8200, [2000, 4000, 6000, 8000]],
  [10_000, [5000, 10_000]],
  [49_000, [10_000, 20_000, 30_000, 40_000]],
])('marks a chart that reaches %d at %j', (max, ticks) => expect(getTrendTicks(max)).toEqual(ticks));

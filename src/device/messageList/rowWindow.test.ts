import {followRows, quietSpanOf, stepWindow} from './rowWindow';

const heights = Array.from({length: 1000}, () => 100);
const viewAt = (bottom: number) => ({bottom, top: bottom + 800});

it.each([
  ['fills the view at once, and no more', [0, 3], 0, false, [0, 8]],
  ['draws ahead bit by bit', [0, 8], 0, false, [0, 24]],
  ['rests when enough lies ahead', [0, 32], 0, false, [0, 32]],
  ['drops what lies far below', [0, 48], 3000, false, [4, 64]],
  ['drops nothing of a selected text', [0, 48], 3000, true, [0, 64]],
  ['draws below on the way back', [30, 48], 3000, false, [14, 64]],
  ['leaves everything behind on a jump', [0, 18], 50_000, true, [500, 508]],
  ['keeps a row beyond the oldest end', [0, 18], 200_000, false, [999, 1000]],
] as const)('a step %s', (_rule, [from, to], bottom, keepsAll, expected) => {
  const next = stepWindow({from, to}, heights, viewAt(bottom), {keepsAll});
  expect([next.from, next.to]).toEqual(expected);
});

it('draws ahead at once for a moving view that has overtaken the rows', () => {
  const overtaken = [{from: 0, to: 18}, heights, viewAt(1100)] as const;
  expect(stepWindow(...overtaken).to).toBe(19);
  expect(stepWindow(...overtaken, {isMoving: true}).to).toBe(34);
});

it('needs no more rows as long as a moving view keeps to its quiet span', () => {
  const rows = {from: 20, to: 80};
  const step = (bottom: number) => stepWindow(rows, heights, viewAt(bottom), {isMoving: true});
  const quiet = quietSpanOf(rows, heights, viewAt(4000));
  expect([step(quiet.from), step(quiet.to)]).toEqual([rows, rows]);
  expect(step(quiet.from - 100).from).toBeLessThan(20);
  expect(step(quiet.to + 100).to).toBeGreaterThan(80);
});

it('drops what it left behind once the view rests, a few rows at a time', () => {
  const rows = {from: 0, to: 130};
  expect(stepWindow(rows, heights, viewAt(10_000), {isMoving: true})).toEqual(rows);
  expect(stepWindow(rows, heights, viewAt(10_000))).toEqual({from: 20, to: 134});
});

it('keeps thirty rows behind the reader, however high they are', () => {
  const pages = heights.map(() => 800);
  expect(stepWindow({from: 0, to: 12}, pages, viewAt(800 * 10))).toEqual({from: 0, to: 14});
  expect(stepWindow({from: 0, to: 30}, pages, viewAt(800 * 28))).toEqual({from: 2, to: 32});
});

it.each([
  ['takes in a new row at the end', [0, 2], 'xabcd', [0, 3]],
  ['stays with its rows further up', [2, 4], 'xyabcd', [4, 6]],
  ['leaves older rows that came for later', [2, 4], 'abcdef', [2, 4]],
  ['goes on without a deleted row', [1, 4], 'acd', [1, 3]],
  ['starts at the end of quite other rows', [2, 4], 'wxyz', [0, 2]],
] as const)('the window %s', (_rule, [from, to], now, expected) => {
  const next = followRows({from, to}, [...'abcd'], [...now]);
  expect([next.from, next.to]).toEqual(expected);
});

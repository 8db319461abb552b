/** The rows of a long list that are drawn: from one place up to, but without, another. Place 0 is the newest. */
export interface RowWindow {
  from: number;
  to: number;
}

/** What the reader sees, as distances from the lower edge of the newest row. */
export interface ViewSpan {
  bottom: number;
  top: number;
}

/** In heights of the view: with less than the first ahead, rows are drawn up to the second. */
const SCREENS_NEEDED = 1.25;
const SCREENS_AHEAD = 3.25;
/** At rest there is time for more, which the next move then finds ready. */
const MORE_AT_REST = 0.5;
/** Rows beyond the first are dropped when others are drawn; beyond the second, in any case. */
const SCREENS_KEPT = 3.25;
const SCREENS_AT_MOST = 4;
/** Drawn ahead in one go, in heights of the view: each go has a cost of its own. */
const SCREENS_PER_STEP = 2;
/** At the least, so that a question comes together with its answer. */
const ROWS_PER_STEP = 2;
/** So many rows stay in any case: who reads a little further up and comes back finds them as he left them. */
const ROWS_KEPT = 30;
/** A moving view leaves its rows behind, up to so many: there is time to drop them when it rests. */
const ROWS_WHILE_MOVING = 300;
const ROWS_DROPPED_PER_STEP = 20;
/** More new rows than these are not drawn just because they came. */
const FEW_ROWS = 10;

export function sum(numbers: readonly number[], from = 0, to = numbers.length): number {
  let all = 0;
  for (let place = from; place < to; place++) all += numbers[place]!;
  return all;
}

/** The rows that reach into the view or lie within a margin around it; at least one, if there is any. */
function rowsAround(heights: readonly number[], {bottom, top}: ViewSpan, screens: number): RowWindow {
  const margin = (top - bottom) * screens;
  let from = 0;
  let to = 0;
  for (let edge = 0; to < heights.length && (to === 0 || edge < top + margin); to++) {
    if (edge <= bottom - margin) from = to;
    edge += heights[to]!;
  }
  return {from, to};
}

export const rowsInView = (heights: readonly number[], view: ViewSpan) => rowsAround(heights, view, 0);

export const covers = (drawn: RowWindow, rows: RowWindow) => drawn.from <= rows.from && drawn.to >= rows.to;

export const clamp = (value: number, least: number, most: number) => Math.max(least, Math.min(most, value));

/**
 * The next step towards a window that fits the view: all that can be seen at once, what lies ahead bit by bit.
 * With `keepsAll` nothing is dropped, unless the view has jumped away. A view that `isMoving` and has overtaken
 * the drawn rows gets a step ahead with what it sees, or every frame would have to wait for a row.
 */
export function stepWindow(
  drawn: RowWindow,
  heights: readonly number[],
  view: ViewSpan,
  {keepsAll = false, isMoving = false} = {},
): RowWindow {
  const seen = rowsInView(heights, view);
  if (seen.from > drawn.to + FEW_ROWS || seen.to < drawn.from - FEW_ROWS) return seen;
  const more = isMoving ? 0 : MORE_AT_REST;
  const count = drawn.to - drawn.from;
  const isEnough = covers(drawn, rowsAround(heights, view, SCREENS_NEEDED + more));
  const dropsNone = keepsAll || (isMoving && count <= ROWS_WHILE_MOVING);
  const isFew = dropsNone || count <= ROWS_KEPT;
  if (isEnough && (isFew || covers(rowsAround(heights, view, SCREENS_AT_MOST), drawn))) return drawn;
  // The rows ahead have no heights yet. They are taken to be like those in view.
  const step = Math.max(Math.floor((seen.to - seen.from) * SCREENS_PER_STEP), ROWS_PER_STEP);
  const wanted = isMoving || covers(drawn, seen) ? rowsAround(heights, view, SCREENS_AHEAD + more) : seen;
  const kept = dropsNone ? {from: 0, to: heights.length} : rowsAround(heights, view, SCREENS_KEPT);
  const from = clamp(clamp(wanted.from, drawn.from - step, drawn.from), kept.from, seen.from);
  const to = clamp(clamp(wanted.to, drawn.to, drawn.to + step), seen.to, kept.to);
  const spare = Math.max(ROWS_KEPT - (to - from), 0);
  const spareBelow = clamp(from - drawn.from, 0, spare);
  return {
    from: Math.min(from - spareBelow, drawn.from + ROWS_DROPPED_PER_STEP),
    to: Math.max(to + clamp(drawn.to - to, 0, spare - spareBelow), drawn.to - ROWS_DROPPED_PER_STEP),
  };
}

/** Where the lower edge of a moving view can be without a need for more rows. */
export function quietSpanOf({from, to}: RowWindow, heights: readonly number[], {bottom, top}: ViewSpan) {
  const height = top - bottom;
  const margin = height * SCREENS_NEEDED;
  return {
    from: from > 0 ? sum(heights, 0, from) + margin : -Infinity,
    to: sum(heights, 0, to) - height - margin,
  };
}

/** The window over the same rows, after rows came or went. */
export function followRows(drawn: RowWindow, before: readonly string[], now: readonly string[]): RowWindow {
  const held = new Set(before.slice(drawn.from, drawn.to));
  const newest = now.findIndex(key => held.has(key));
  if (newest < 0) return {from: 0, to: Math.min(now.length, Math.max(held.size, 1))};
  const to = Math.min(now.findLastIndex(key => held.has(key)) + 1, newest + held.size + FEW_ROWS);
  return {from: drawn.from === 0 && newest <= FEW_ROWS ? 0 : newest, to};
}

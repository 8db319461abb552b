import {View} from 'react-native';
import type {RowComponent, RowsPlace, ScrolledView} from './rowsPlace';

const REST_MS = 80;
/** So long a row is waited for that is not there: the list may still be read from the server, page by page. */
const LONGEST_WAIT_MS = 20_000;
const RETRY_MS = 100;
/** So long a row that is back in its place is held there, while those above it may still grow. */
const SETTLE_MS = 300;
/** So long the rows on the way to the place stay out of sight. */
const LONGEST_COVER_MS = 400;

interface ListProps {
  data?: ArrayLike<unknown> | null;
  keyExtractor?: (row: unknown, index: number) => string;
  getItemLayout?: (data: unknown, index: number) => {offset: number};
}

/** The attributes by which a kept place finds its row again. */
export const namedRow = (cellKey: string, index: number): object => ({dataSet: {row: cellKey, index}});

export const PlacedRow: RowComponent = function PlacedRow({cellKey, index, item: _item, ...view}) {
  return <View {...view} {...namedRow(cellKey, index)} />;
};

const rowsIn = (scroller: HTMLElement) => [...scroller.querySelectorAll<HTMLElement>('[data-row]')];

function placeOf(scroller: HTMLElement): RowsPlace {
  const edge = scroller.getBoundingClientRect().top;
  const first = rowsIn(scroller).find(row => row.getBoundingClientRect().bottom > edge);
  const above = first ? edge - first.getBoundingClientRect().top : 0;
  return {offset: scroller.scrollTop, row: first?.dataset.row, above};
}

function indexOfRow({data, keyExtractor}: ListProps, key: string): number {
  return Array.from(data ?? []).findIndex((row, index) => keyExtractor?.(row, index) === key);
}

/** Brings the wanted row nearer. Tells whether it stands in its place, and whether the list holds it at all. */
function approach(scroller: HTMLElement, list: ListProps, {offset, row: key, above}: RowsPlace) {
  if (key === undefined) {
    scroller.scrollTop = offset;
    return {isThere: Math.abs(scroller.scrollTop - offset) < 1, isHeld: false};
  }
  const drawn = rowsIn(scroller);
  const row = drawn.find(({dataset}) => dataset.row === key);
  if (row) {
    scroller.scrollTop += row.getBoundingClientRect().top - scroller.getBoundingClientRect().top + above;
    return {isThere: true, isHeld: true};
  }
  const index = indexOfRow(list, key);
  if (index < 0) scroller.scrollTop = offset;
  else if (list.getItemLayout) scroller.scrollTop = list.getItemLayout(list.data, index).offset + above;
  else {
    // Heights are known only of rows that were drawn, so the way there leads past them.
    const isAbove = index < Number(drawn[0]?.dataset.index ?? 0);
    scroller.scrollTop += (isAbove ? -1 : 1) * scroller.clientHeight * 2;
  }
  return {isThere: false, isHeld: index >= 0};
}

export function keepRowsPlace(
  view: ScrolledView,
  place: RowsPlace | undefined,
  onMove: (place: RowsPlace) => void,
  onArrival: () => void,
): () => void {
  const scroller = view.getScrollableNode?.() as HTMLElement | null | undefined;
  if (!scroller) return () => {};

  let timer: ReturnType<typeof setTimeout> | undefined;
  let frame = 0;
  let wanted = place && (place.offset > 0 || place.above > 0) ? place : undefined;
  const beganAt = performance.now();
  let arrivedAt: number | undefined;

  function stopSeeking() {
    if (!wanted) return;
    wanted = undefined;
    onArrival();
    cancelAnimationFrame(frame);
    clearTimeout(timer);
    timer = undefined;
    scroller!.style.opacity = '';
  }

  function seek() {
    if (!wanted) return;
    const {isThere, isHeld} = approach(scroller!, (view.props ?? {}) as ListProps, wanted);
    const now = performance.now();
    if (isThere) arrivedAt ??= now;
    const isCovered = isHeld && !isThere && now - beganAt < LONGEST_COVER_MS;
    scroller!.style.opacity = isCovered ? '0' : '';
    if (now - (arrivedAt ?? now) > SETTLE_MS || now - beganAt > LONGEST_WAIT_MS) stopSeeking();
    else if (isThere || isHeld) frame = requestAnimationFrame(seek);
    else timer = setTimeout(seek, RETRY_MS);
  }

  const note = () => {
    timer = undefined;
    // A hidden list has no height, and where it is scrolled to says nothing.
    if (scroller.clientHeight > 0) onMove(placeOf(scroller));
  };
  const noteAtRest = () => {
    if (!wanted) timer ??= setTimeout(note, REST_MS);
  };

  // Who scrolls, presses or types has taken over.
  const acts = ['wheel', 'touchstart', 'pointerdown', 'keydown'] as const;
  for (const act of acts) scroller.addEventListener(act, stopSeeking, {passive: true});
  scroller.addEventListener('scroll', noteAtRest, {passive: true});
  if (wanted) seek();
  else onArrival();

  return () => {
    if (wanted) stopSeeking();
    else if (timer !== undefined) {
      clearTimeout(timer);
      note();
    }
    for (const act of acts) scroller.removeEventListener(act, stopSeeking);
    scroller.removeEventListener('scroll', noteAtRest);
  };
}

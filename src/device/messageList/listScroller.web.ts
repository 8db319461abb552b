import {startTransition} from 'react';
import {END_DISTANCE} from './MessageList.types';
import {followReaderInput} from './readerInput.web';
import {keepReadingPlace, type ListBoxes} from './readingPlace.web';
import {covers, quietSpanOf, rowsInView, stepWindow, sum, type RowWindow, type ViewSpan} from './rowWindow';

/** Stands for the height of a row that has never been drawn. */
const GUESSED_HEIGHT = 140;
/** The oldest row counts as reached within this part of the view's height. */
const OLDEST_REACH = 0.1;
/** Further than so many heights of the view, gliding would draw every row on the way. */
const GLIDE_SCREENS = 3;
/** So long after its opening a list draws no rows beyond the view: header and composer come first. */
const OPENING_MS = 100;
/** A jump to the end breaks off a glide, of which the browser may still make one step within so many frames. */
const LATE_STEP_FRAMES = 4;

const NO_ROWS: RowWindow = {from: 0, to: 0};

/** What stands in the page now. */
export interface DrawnList {
  boxes: ListBoxes;
  keys: readonly string[];
  drawn: RowWindow;
  spaceBelow: number;
  isHeld: boolean;
  onAtEndChange: ((isAtEnd: boolean) => void) | undefined;
  onReachOldest: (() => void) | undefined;
}

function holdsSelection(box: HTMLElement): boolean {
  const selection = getSelection();
  return !!selection && !selection.isCollapsed && box.contains(selection.anchorNode);
}

/** Follows the reader through a list in the page, and has the rows around him drawn. */
export function createListScroller(draw: (keys: readonly string[], rows: RowWindow) => void) {
  const knownHeights = new Map<string, number>();
  let list: DrawnList;
  let frame = 0;
  let isOpening = true;
  let reading: ReturnType<typeof keepReadingPlace>;
  let input: ReturnType<typeof followReaderInput> | undefined;
  /** The rows whose noted heights still hold. */
  let measured = NO_ROWS;
  /** Rows are being built ahead. Asking for more meanwhile would only have them drawn twice. */
  let isBuilding = false;
  /** As long as the lower edge of the view stays between these, there is nothing to do about the rows. */
  let quietSpan: {from: number; to: number} | undefined;
  let wasAtEnd = true;
  let glideFrom: number | undefined;
  let endFrame = 0;
  let soughtKey: string | undefined;
  let toldOldestKey: string | undefined;

  let table = {keys: [] as readonly string[], heights: [] as number[]};

  function heightsOf(keys: readonly string[]): number[] {
    if (table.keys !== keys) {
      // A list that opens knows no heights yet.
      const heightOf =
        knownHeights.size > 0
          ? (key: string) => knownHeights.get(key) ?? GUESSED_HEIGHT
          : () => GUESSED_HEIGHT;
      table = {keys, heights: keys.map(heightOf)};
    }
    return table.heights;
  }
  const rowAt = (place: number) => list.boxes.rowsBox.children[list.drawn.to - 1 - place];

  /** Notes the heights of the drawn rows and tells where the view is among all rows. */
  function measure(): {heights: number[]; view: ViewSpan} {
    const {boxes, keys, drawn, spaceBelow} = list;
    const heights = heightsOf(keys);
    for (let place = drawn.from; place < drawn.to; place++) {
      if (place >= measured.from && place < measured.to) continue;
      heights[place] = rowAt(place)!.getBoundingClientRect().height;
      knownHeights.set(keys[place]!, heights[place]!);
    }
    measured = drawn;
    // The empty room for the rows below was made of these same heights, so the scroll position fits them.
    const bottom = reading.distance() - spaceBelow;
    return {heights, view: {bottom, top: bottom + boxes.scroller.clientHeight}};
  }

  const isAsMeasured = (rowsHeight: number) =>
    measured === list.drawn &&
    Math.abs(sum(heightsOf(list.keys), measured.from, measured.to) - rowsHeight) < 1;

  function fit({isUrgentOnly = false} = {}): void {
    const {keys, drawn} = list;
    const {scroller, rowsBox} = list.boxes;
    // A screen that is hidden behind another one has no heights.
    if (scroller.clientHeight === 0) return;
    const {heights, view} = measure();
    const isUrgent = !covers(drawn, rowsInView(heights, view));
    if (!isUrgent && (isUrgentOnly || isBuilding)) return;
    const next = stepWindow(drawn, heights, view, {
      keepsAll: holdsSelection(rowsBox),
      isMoving: reading.isMoving(),
    });
    const isRight = next.from === drawn.from && next.to === drawn.to;
    quietSpan = undefined;
    if (isRight) {
      if (drawn.to < keys.length) quietSpan = quietSpanOf(drawn, heights, view);
    } else {
      isBuilding = true;
      // While they are built, scrolling needs nothing as long as the view stays within the rows that are drawn.
      const height = view.top - view.bottom;
      if (!isUrgent) quietSpan = {from: sum(heights, 0, drawn.from), to: sum(heights, 0, drawn.to) - height};
      // What lies ahead is built in slices, between the frames.
      if (isUrgent) draw(keys, next);
      else startTransition(() => draw(keys, next));
    }

    const isAtOldest =
      drawn.to === keys.length && sum(heights) - view.top <= scroller.clientHeight * OLDEST_REACH;
    const oldestKey = isAtOldest ? keys.at(-1) : undefined;
    if (oldestKey !== undefined && oldestKey !== toldOldestKey) list.onReachOldest?.();
    toldOldestKey = oldestKey;
  }

  function fitSoon(): void {
    if (isOpening) return;
    frame ||= requestAnimationFrame(() => {
      frame = 0;
      fit();
    });
  }

  function handleScroll(): void {
    if (endFrame && reading.distance() > 0) list.boxes.scroller.scrollTop = 0;
    const distance = reading.distance();
    const isAtEnd = distance <= END_DISTANCE;
    // While the list glides to its end, the rows in sight are not held in place: that would push the end away.
    glideFrom = glideFrom !== undefined && !isAtEnd && distance <= glideFrom ? distance : undefined;
    reading.follow(distance, {holds: glideFrom === undefined, atEnd: list.isHeld});
    if (isAtEnd !== wasAtEnd) list.onAtEndChange?.(isAtEnd);
    wasAtEnd = isAtEnd;
    const bottom = distance - list.spaceBelow;
    if (!quietSpan || bottom < quietSpan.from || bottom > quietSpan.to) fitSoon();
  }

  function centre(row: Element): void {
    const {scroller} = list.boxes;
    reading.letGo();
    const {top, height} = row.getBoundingClientRect();
    const free = Math.max(scroller.clientHeight - height, 0);
    // The oldest row shows with what stands above it.
    if (row === rowAt(list.keys.length - 1)) scroller.scrollTop = -scroller.scrollHeight;
    else scroller.scrollTop += top - scroller.getBoundingClientRect().top - free / 2;
    handleScroll();
  }

  /** That late step would lead away from the end again, by the height of the rows that have come since. */
  function stayAtEnd(frames: number): void {
    cancelAnimationFrame(endFrame);
    endFrame = frames && requestAnimationFrame(() => stayAtEnd(frames - 1));
  }

  function goToEnd(behavior: ScrollBehavior): void {
    if (behavior === 'instant') stayAtEnd(LATE_STEP_FRAMES);
    glideFrom = reading.distance() + 1;
    reading.letGo();
    list.boxes.scroller.scrollTo({top: 0, behavior});
  }

  function scrollToNewest({atOnce = false} = {}): void {
    // So near, the list follows its end by itself. To scroll it from here would stop the wheel that the reader turns.
    if (wasAtEnd && !atOnce) return;
    const glides = !atOnce && reading.distance() < list.boxes.scroller.clientHeight * GLIDE_SCREENS;
    goToEnd(glides ? 'smooth' : 'instant');
  }

  function scrollToRow(place: number): void {
    const {keys, drawn} = list;
    if (keys[place] === undefined) return;
    stayAtEnd(0);
    if (covers(drawn, {from: place, to: place + 1})) return centre(rowAt(place)!);
    soughtKey = keys[place];
    // With some rows below it: drawn only afterwards, their real heights would push it out of the middle.
    draw(keys, {from: Math.max(place - 8, 0), to: place + 1});
  }

  return {
    /** The room that stands for rows that are not drawn. */
    roomFor: (keys: readonly string[], from: number, to: number) => sum(heightsOf(keys), from, to),

    /** Call it after every drawing, before the paint: no frame shows a gap where rows belong. */
    settle(now: DrawnList): void {
      const before: DrawnList | undefined = list;
      list = now;
      quietSpan = undefined;
      if (before && now.isHeld !== before.isHeld) reading.follow(reading.distance(), {atEnd: now.isHeld});
      // Nothing has moved. To read a height now would only make the browser lay out the page early, and of rows that
      // have grown the observer below tells.
      if (now.keys === before?.keys && now.drawn === before.drawn && now.spaceBelow === before.spaceBelow) {
        input?.keepFocus();
        return fitSoon();
      }
      if (now.keys !== before?.keys) measured = NO_ROWS;
      isBuilding = false;
      reading ??= keepReadingPlace(now.boxes, fitSoon);
      const sought = soughtKey === undefined ? undefined : rowAt(list.keys.indexOf(soughtKey));
      soughtKey = undefined;
      if (sought) centre(sought);
      reading.keep();
      input?.keepFocus();
      fit({isUrgentOnly: true});
      fitSoon();
    },

    /** Listens to the page until the returned function is called. */
    start(): () => void {
      const {scroller, rowsBox} = list.boxes;
      let rowsHeight = 0;
      const sizes = new ResizeObserver(entries => {
        // Always: a row that grew may have been measured earlier in this frame, and then nothing below notices it.
        reading.keep();
        const isViewResized = entries.some(({target}) => target === scroller);
        const before = rowsHeight;
        rowsHeight = entries.find(({target}) => target === rowsBox)?.contentRect.height ?? before;
        // Rows that have come or gone were measured when they did.
        if (!isViewResized && isAsMeasured(rowsHeight)) return;
        measured = NO_ROWS;
        // An answer that grows at the end changes nothing about which rows are needed.
        if (isViewResized || rowsHeight < before) fitSoon();
      });
      sizes.observe(scroller);
      sizes.observe(rowsBox);
      const opening = setTimeout(() => {
        isOpening = false;
        fitSoon();
      }, OPENING_MS);
      const listening = new AbortController();
      input = followReaderInput(
        list.boxes,
        {
          onScroll: handleScroll,
          onHome: () => scrollToRow(list.keys.length - 1),
          onEnd: () => goToEnd('instant'),
          onNudge: reading.expectMove,
          onTakeBar: reading.takeBar,
          onReleaseBar: reading.releaseBar,
        },
        listening.signal,
      );
      return () => {
        sizes.disconnect();
        clearTimeout(opening);
        reading.letGo();
        listening.abort();
        stayAtEnd(0);
        cancelAnimationFrame(frame);
        frame = 0;
      };
    },

    scrollToNewest,
    scrollToRow,
  };
}

import {END_DISTANCE} from './MessageList.types';
import {clamp} from './rowWindow';

/** So long after its last move a scroller is at rest. */
const REST_MS = 150;
/** While the list moves, a row that it has left behind so many pixels ago still serves to hold on to. */
const ANCHOR_REACH = 300;
const NOWHERE = {from: 0, to: 0};
/** Scroll positions are rounded, so a bar may never get all the way. */
const BAR_AT_TOP = 0.9995;

export interface ListBoxes {
  /** Runs in reverse: its scroll position is 0 at the bottom and falls from there. */
  scroller: HTMLElement;
  /** Fills the scroller, and packs `stack` at its bottom. */
  frame: HTMLElement;
  /** All of the list, from the room above the oldest row to that below the newest. */
  stack: HTMLElement;
  /** Holds the drawn rows, the oldest first. */
  rowsBox: HTMLElement;
}

/** The first row that reaches below a line of the page. Each look rules out half of them, for there may be hundreds. */
function rowAt(line: number, rows: HTMLCollection): Element | undefined {
  let from = 0;
  let to = rows.length;
  while (from < to) {
    const middle = (from + to) >> 1;
    if (rows[middle]!.getBoundingClientRect().bottom > line) to = middle;
    else from = middle + 1;
  }
  return rows[from];
}

/** An element at a line of the page with what lies at that line within it, from the inside out. */
function elementsAt(line: number, element: Element): Element[] {
  if (element.getBoundingClientRect().top >= line) return [element];
  const inner = [...element.children].find(child => child.getBoundingClientRect().bottom > line);
  return inner ? [...elementsAt(line, inner), element] : [element];
}

/**
 * Holds what is being read in its place while rows grow or are drawn below it.
 *
 * A browser breaks off the glide of a wheel, a key or a finger as soon as the scroll position is set or the
 * scrolled height changes. So while the list moves its frame keeps its height, and what grows hangs out below.
 * The scroller learns of it at rest. A scroll bar that is held counts as moving, or it would slip from the hand.
 */
export function keepReadingPlace({scroller, frame, stack, rowsBox}: ListBoxes, onRest: () => void) {
  let overhang = 0;
  let restTimer: ReturnType<typeof setTimeout> | undefined;
  let movedAt = 0;
  let ownPosition: number | undefined;
  let isHolding = false;
  /** While the scroll bar is held: how far up it stood last, from 0 to 1. */
  let barPart: number | undefined;
  let anchoredAt = 0;
  /** Between these distances a moving view needs nothing: neither another anchor nor an end of the list. */
  let freeWay = NOWHERE;
  let anchors: {element: Element; height: number}[] = [];

  const distance = () => Math.max(-scroller.scrollTop, 0) + overhang;
  const heightOf = (element: Element) =>
    stack.getBoundingClientRect().bottom - element.getBoundingClientRect().top;
  const scrolledPart = () =>
    clamp(-scroller.scrollTop / Math.max(scroller.scrollHeight - scroller.clientHeight, 1), 0, 1);
  const outgrown = () => stack.offsetHeight - frame.offsetHeight;

  function hangOut(height: number): void {
    overhang = height;
    stack.style.marginBottom = height ? `${-height}px` : '';
  }

  function takeAnchors(): void {
    anchoredAt = distance();
    freeWay = NOWHERE;
    const line = scroller.getBoundingClientRect().top;
    const row = rowAt(line, rowsBox.children);
    // At rest the very paragraph at the top is held, so that it stays when a table above it in the same answer grows.
    // In a moving list its whole row is exact enough, and far quicker to find.
    const elements = !row ? [] : restTimer === undefined ? elementsAt(line, row) : [row];
    anchors = elements.map(element => ({element, height: heightOf(element)}));
  }

  /** How much has come (or gone) below what is held. */
  function shiftOfAnchor(): number | undefined {
    const anchor = anchors.find(({element}) => element.isConnected);
    return anchor && heightOf(anchor.element) - anchor.height;
  }

  function rest(): void {
    clearTimeout(restTimer);
    restTimer = undefined;
    const position = scroller.scrollTop - overhang;
    frame.style.height = '';
    stack.style.flexGrow = '1';
    if (overhang === 0) return;
    hangOut(0);
    scroller.scrollTop = position;
    ownPosition = scroller.scrollTop;
  }

  function restWhenStill(): void {
    const leftMs = barPart === undefined ? movedAt + REST_MS - performance.now() : REST_MS;
    if (leftMs > 0) {
      restTimer = setTimeout(restWhenStill, leftMs);
      return;
    }
    rest();
    if (isHolding) takeAnchors();
    onRest();
  }

  /** It runs in every frame of a move, so only its first call touches the page. */
  function move(): void {
    movedAt = performance.now();
    if (restTimer !== undefined) return;
    frame.style.height = `${frame.offsetHeight}px`;
    stack.style.flexGrow = '0';
    restTimer = setTimeout(restWhenStill, REST_MS);
  }

  /**
   * A held bar goes by the height that the list had. What has come since is taken in bit by bit on the way to its end,
   * so that the end of the bar is that of the list.
   */
  function followBar(before: number): void {
    const part = scrolledPart();
    if (part < before) hangOut((overhang * part) / before);
    if (part > before) hangOut(overhang + ((outgrown() - overhang) * (part - before)) / (1 - before));
    barPart = part;
  }

  /** Call it after anything has changed its size, before the paint. */
  function keep(): void {
    if (!isHolding || scroller.clientHeight === 0) return;
    // Whoever drags the bar to the top stays there, also when the rows there are higher or lower than guessed.
    if (barPart !== undefined && barPart > BAR_AT_TOP) {
      hangOut(outgrown());
      return takeAnchors();
    }
    const shift = shiftOfAnchor();
    // After a jump the rows that were held are no longer drawn.
    if (shift === undefined) return takeAnchors();
    if (Math.abs(shift) < 1) return;
    const isAtOldest = distance() + scroller.clientHeight >= stack.offsetHeight - 1;
    // A list that has become too short for its place was moved by the browser already. Only the rest of the way is
    // left.
    const isMoved = shift < 0 && isAtOldest && restTimer === undefined;
    hangOut(isMoved ? anchoredAt + shift + scroller.scrollTop : overhang + shift);
    if (restTimer === undefined) rest();
    takeAnchors();
  }

  return {
    /** How far the view is from the newest end. */
    distance,
    keep,
    isMoving: () => restTimer !== undefined,

    /** Call it with a key or the wheel: a glide has begun some frames before its first scroll event. */
    expectMove(): void {
      if (isHolding) move();
    },

    takeBar(): void {
      barPart = scrolledPart();
      move();
    },

    releaseBar(): void {
      if (barPart === undefined) return;
      barPart = undefined;
      move();
    },

    /** Call it with every scroll event, and with the distance at that moment. The end is held only on request. */
    follow(to: number, {holds = true, atEnd = false} = {}): void {
      if (restTimer !== undefined && holds && barPart === undefined && to > freeWay.from && to < freeWay.to) {
        movedAt = performance.now();
        return;
      }
      const {scrollTop, scrollHeight, clientHeight} = scroller;
      const farthest = Math.min(stack.offsetHeight, scrollHeight + overhang) - clientHeight - 1;
      const isBeyondRows = to >= farthest;
      if (barPart !== undefined) followBar(barPart);
      // A browser may make one more step after the last one of a glide. With another height that would lead away from
      // the end, so the frame keeps its own until the list is still.
      else if (scrollTop >= 0 && overhang === 0) movedAt = performance.now();
      else if (scrollTop >= 0 || to <= 0 || isBeyondRows) rest();
      else if (scrollTop !== ownPosition) move();
      const now = distance();
      isHolding = holds && (atEnd || now > END_DISTANCE);
      // A held row serves for a whole screen on the way up, where it stays in view, but not long on the way down.
      const isNear = now > anchoredAt - ANCHOR_REACH && now < anchoredAt + clientHeight;
      if (!isHolding) anchors = [];
      else if (anchors.length === 0 || !isNear) {
        keep();
        takeAnchors();
      } else if (isBeyondRows && (shiftOfAnchor() ?? 0) > -1) takeAnchors();
      const from = Math.max(anchoredAt - ANCHOR_REACH, END_DISTANCE);
      freeWay = isHolding ? {from, to: Math.min(anchoredAt + clientHeight, farthest)} : NOWHERE;
    },

    /** For a move of the app's own, and for the end of the list: nothing is held until the next scroll event. */
    letGo(): void {
      barPart = undefined;
      rest();
      isHolding = false;
      anchors = [];
    },
  };
}

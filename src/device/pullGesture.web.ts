import {PULL_DISTANCE} from './PullControl.types';

/** A wheel that rests this long has ended its turn. */
const WHEEL_REST_MS = 200;

interface PullListeners {
  onMove: (distance: number) => void;
  onPull: () => void;
}

function isAtTop(scroller: Element): boolean {
  const {scrollTop, scrollHeight, clientHeight} = scroller;
  // Such a scroller counts from its bottom.
  const isReversed = getComputedStyle(scroller).flexDirection === 'column-reverse';
  return (isReversed ? scrollHeight - clientHeight + scrollTop : scrollTop) < 2;
}

/**
 * Tells of pulls at the top of the scroller that `area` holds, by finger, mouse or wheel, until the returned
 * function is called. Only a move that begins at the top is a pull: scrolling there and overshooting is none.
 */
export function followPulls(area: HTMLElement, {onMove, onPull}: PullListeners): () => void {
  const canBegin = () => isAtTop(area.firstElementChild!);
  let startY: number | undefined;
  let distance = 0;
  let wheelRest: ReturnType<typeof setTimeout> | undefined;

  function begin(y: number) {
    startY = canBegin() ? y : undefined;
  }
  function move(y: number) {
    if (startY === undefined) return;
    distance = canBegin() ? Math.max(y - startY, 0) : 0;
    onMove(distance);
  }
  function cancel() {
    startY = undefined;
    distance = 0;
    onMove(0);
  }
  function end() {
    const isPull = distance >= PULL_DISTANCE;
    cancel();
    if (isPull) onPull();
  }
  function turn({deltaY}: WheelEvent) {
    if (wheelRest === undefined) begin(0);
    move(distance - deltaY);
    clearTimeout(wheelRest);
    wheelRest = setTimeout(() => {
      wheelRest = undefined;
      end();
    }, WHEEL_REST_MS);
  }

  const listening = new AbortController();
  const options = {passive: true, signal: listening.signal};
  area.addEventListener('touchstart', ({touches}) => begin(touches[0]!.clientY), options);
  area.addEventListener('touchmove', ({touches}) => move(touches[0]!.clientY), options);
  area.addEventListener('touchend', end, options);
  area.addEventListener('touchcancel', cancel, options);
  area.addEventListener('wheel', turn, options);
  area.addEventListener('mousedown', ({clientY}) => begin(clientY), options);
  window.addEventListener('mousemove', ({buttons, clientY}) => buttons === 1 && move(clientY), options);
  window.addEventListener('mouseup', end, options);
  return () => {
    listening.abort();
    clearTimeout(wheelRest);
    cancel();
  };
}

import {KEY_TAKERS} from '../repairs/textKeys.web';
import type {ListBoxes} from './readingPlace.web';

const PANEL = '[role=main] [role=complementary]';

/** Of the view's height: a browser keeps the last lines in sight, too. */
const PAGE_PART = 0.875;

interface InputListeners {
  onScroll: () => void;
  onHome: () => void;
  onEnd: () => void;
  /** Any other key, or the wheel. */
  onNudge: () => void;
  onTakeBar: () => void;
  onReleaseBar: () => void;
}

/** Tells how a list moves and what the reader's hands do to it, until the signal ends it. */
export function followReaderInput(
  {scroller, stack}: ListBoxes,
  listeners: InputListeners,
  signal: AbortSignal,
) {
  const {onScroll, onHome, onEnd, onNudge, onTakeBar, onReleaseBar} = listeners;
  let focused: Element | undefined;
  let wasPressed = false;

  /**
   * React and the toolkit would each follow every scroll event up through all the views around the list, which
   * costs more than the list's own part in it. All they have to do is end a press, and the first event does that.
   */
  function takeScroll(event: Event): void {
    if (event.target !== scroller) return;
    if (!wasPressed) event.stopPropagation();
    wasPressed = false;
    onScroll();
  }

  /** Nobody listens to this event, yet React would follow it up through all views, after some moves in every frame. */
  function takeScrollEnd(event: Event): void {
    if (event.target === scroller) event.stopPropagation();
  }

  function handlePress({target, button}: PointerEvent): void {
    wasPressed = true;
    // The rows cover all of the scroller but its bar.
    if (target === scroller && button === 0) onTakeBar();
  }

  function handleKey(event: KeyboardEvent): void {
    const {key, shiftKey, target} = event;
    if ((target as Element).matches('input, textarea')) return;
    if (shiftKey || (key !== 'Home' && key !== 'End')) return onNudge();
    // The browser would aim at where the end is guessed to be, and stop short of it.
    event.preventDefault();
    if (key === 'Home') onHome();
    else onEnd();
  }

  /** The conversation is what there is to read: the keys reach it from a button or from nowhere, too. */
  function takeKeyFromOutside(event: KeyboardEvent): void {
    const {key, target, defaultPrevented, shiftKey, altKey, ctrlKey, metaKey} = event;
    const page = {PageUp: -1, PageDown: 1}[key] ?? 0;
    if (defaultPrevented || shiftKey || altKey || ctrlKey || metaKey) return;
    if (page === 0 && key !== 'Home' && key !== 'End') return;
    const isElsewhere =
      !(target instanceof Element) || scroller.contains(target) || target.closest(`${PANEL}, ${KEY_TAKERS}`);
    const isCovered = scroller.closest('[inert]') || document.querySelector('[aria-modal=true]');
    if (isElsewhere || isCovered || scroller.clientHeight === 0) return;
    if (page === 0) return handleKey(event);
    event.preventDefault();
    onNudge();
    scroller.scrollBy({top: page * scroller.clientHeight * PAGE_PART, behavior: 'smooth'});
  }

  scroller.addEventListener('keydown', handleKey, {signal});
  document.addEventListener('keydown', takeKeyFromOutside, {signal});
  scroller.addEventListener('wheel', onNudge, {signal, passive: true});
  scroller.addEventListener('pointerdown', handlePress, {signal});
  window.addEventListener('scroll', takeScroll, {signal, capture: true});
  window.addEventListener('scrollend', takeScrollEnd, {signal, capture: true});
  window.addEventListener('pointerup', onReleaseBar, {signal, capture: true});
  window.addEventListener('pointercancel', onReleaseBar, {signal, capture: true});
  scroller.addEventListener('focusin', ({target}) => (focused = target as Element), {signal});

  return {
    /** Call it after every drawing: when the row with the focus is drawn no longer, the list takes the focus over. */
    keepFocus(): void {
      if (!focused || focused.isConnected) return;
      focused = undefined;
      if (document.activeElement === document.body) stack.focus({preventScroll: true});
    },
  };
}

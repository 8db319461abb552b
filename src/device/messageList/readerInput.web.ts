import type {ListBoxes} from './readingPlace.web';

interface InputListeners {
  onHome: () => void;
  onEnd: () => void;
  /** Any other key, or the wheel. */
  onNudge: () => void;
  onTakeBar: () => void;
  onReleaseBar: () => void;
}

/** Tells what the reader's hands do to a list, which no scroll event says, until the signal ends it. */
export function followReaderInput(
  {scroller, stack}: ListBoxes,
  listeners: InputListeners,
  signal: AbortSignal,
) {
  const {onHome, onEnd, onNudge, onTakeBar, onReleaseBar} = listeners;
  let focused: Element | undefined;

  function handleKey(event: KeyboardEvent): void {
    const {key, shiftKey, target} = event;
    if ((target as Element).matches('input, textarea')) return;
    if (shiftKey || (key !== 'Home' && key !== 'End')) return onNudge();
    // The browser would aim at where the end is guessed to be, and stop short of it.
    event.preventDefault();
    if (key === 'Home') onHome();
    else onEnd();
  }

  scroller.addEventListener('keydown', handleKey, {signal});
  scroller.addEventListener('wheel', onNudge, {signal, passive: true});
  // The rows cover all of the scroller but its bar.
  scroller.addEventListener(
    'pointerdown',
    ({target, button}) => target === scroller && button === 0 && onTakeBar(),
    {signal},
  );
  window.addEventListener('pointerup', onReleaseBar, {signal, capture: true});
  window.addEventListener('pointercancel', onReleaseBar, {signal, capture: true});
  scroller.addEventListener('focusin', ({target}) => (focused = target as Element), {signal});

  return {
    /** Call it after every drawing: a row that is dropped must not take the keys along. */
    keepFocus(): void {
      if (!focused || focused.isConnected) return;
      focused = undefined;
      if (document.activeElement === document.body) stack.focus({preventScroll: true});
    },
  };
}

import {useEffect, useEffectEvent} from 'react';

interface Step {
  end: () => void;
  isForBack: boolean;
}

/** What Escape ends, the latest last. The back button ends most of it too, before it leaves a page. */
const steps: Step[] = [];
const watchers = new Set<() => void>();

/** Gives Escape something to end, and the back button as well if wanted, until the returned function is called. */
export function offerStep(end: () => void, isForBack = true): () => void {
  const step = {end, isForBack};
  steps.push(step);
  if (isForBack) watchers.forEach(watcher => watcher());
  return () => void steps.splice(steps.indexOf(step), 1);
}

export function useStep(end: () => void, isActive = true, isForBack = true): void {
  const endNow = useEffectEvent(end);
  useEffect(() => (isActive ? offerStep(() => endNow(), isForBack) : undefined), [isActive, isForBack]);
}

/** Ends what the back button ends before it leaves a page. False if there is nothing of the kind. */
export function takeStepOnPage(): boolean {
  const step = steps.findLast(({isForBack}) => isForBack);
  step?.end();
  return step !== undefined;
}

/** Tells whenever something is opened that the back button ends. */
export function watchStepsOnPage(watcher: () => void): void {
  watchers.add(watcher);
}

window.addEventListener(
  'keydown',
  event => {
    // Escape also leaves an input method's list of suggestions. Safari ends the composing before it tells of the key,
    // but this code stays in every browser.
    const isForInputMethod = event.isComposing || event.keyCode === 229;
    const step = steps.at(-1);
    if (event.key !== 'Escape' || event.repeat || isForInputMethod || !step) return;
    // The browser would close one of its own dialogs as well.
    event.preventDefault();
    step.end();
  },
  true,
);
// At the key's release the toolkit would close one more dialog.
window.addEventListener('keyup', event => event.key === 'Escape' && event.stopImmediatePropagation(), true);

/** What the back button ends before it leaves a page, the latest last. */
const steps: (() => void)[] = [];
const watchers = new Set<() => void>();

/** Gives the back button something to end, until the returned function is called. */
export function offerBackStep(step: () => void): () => void {
  steps.push(step);
  watchers.forEach(watcher => watcher());
  return () => void steps.splice(steps.indexOf(step), 1);
}

/** Ends what the back button ends before it leaves a page. False if there is nothing of the kind. */
export function takeStepOnPage(): boolean {
  const step = steps.at(-1);
  step?.();
  return step !== undefined;
}

/** Tells whenever something is opened that the back button ends. */
export function watchStepsOnPage(watcher: () => void): void {
  watchers.add(watcher);
}

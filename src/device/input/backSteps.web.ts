/** What the back button ends before it leaves a page, the latest last. */
const steps: (() => void)[] = [];
const watchers = new Set<() => void>();
const tell = () => watchers.forEach(watcher => watcher());

/** Gives the back button something to end, until the returned function is called. */
export function offerBackStep(step: () => void): () => void {
  steps.push(step);
  tell();
  return () => {
    steps.splice(steps.indexOf(step), 1);
    tell();
  };
}

export const hasStepOnPage = (): boolean => steps.length > 0;

/** Ends what the back button ends before it leaves a page. False if there is nothing of the kind. */
export function takeStepOnPage(): boolean {
  const step = steps.at(-1);
  step?.();
  return step !== undefined;
}

/** Tells whenever something is opened or ended that the back button ends. */
export function watchStepsOnPage(watcher: () => void): void {
  watchers.add(watcher);
}

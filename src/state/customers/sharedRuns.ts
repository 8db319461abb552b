/** Long enough for a page to open and ask for what the press on it asked for already. */
export const SHARED_FOR_MS = 500;

/**
 * Lets callers who ask for the same thing at about the same time share one run. Given a time, only a run that
 * began less than that ago is shared: an older one may have read what has changed since.
 */
export function createSharedRuns<Result>(sharedForMs?: number) {
  const shared = new Map<string, Promise<Result>>();

  return (subject: string, task: () => Promise<Result>): Promise<Result> => {
    const held = shared.get(subject);
    if (held) return held;

    const run = task();
    shared.set(subject, run);
    const end = () => {
      clearTimeout(timer);
      if (shared.get(subject) === run) shared.delete(subject);
    };
    // A timer and not the clock: where a page takes long to draw, the timer waits for it.
    const timer = sharedForMs === undefined ? undefined : setTimeout(end, sharedForMs);
    run.then(end, end);
    return run;
  };
}

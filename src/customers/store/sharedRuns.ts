/** Long enough for a page to open and ask for what the press on it asked for already. */
export const SHARED_FOR_MS = 500;

/**
 * Lets callers who ask for the same thing at about the same time share one run.
 * A run that began longer ago may have read what has changed since, so it is not shared.
 */
export function createSharedRuns<Result>(sharedForMs: number) {
  const running = new Map<string, {startedAt: number; result: Promise<Result>}>();

  return (subject: string, task: () => Promise<Result>): Promise<Result> => {
    const held = running.get(subject);
    if (held && Date.now() - held.startedAt <= sharedForMs) return held.result;

    const run = {startedAt: Date.now(), result: task()};
    running.set(subject, run);
    const forget = () => {
      if (running.get(subject) === run) running.delete(subject);
    };
    run.result.then(forget, forget);
    return run.result;
  };
}

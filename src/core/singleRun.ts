/**
 * Makes a task that never runs twice at a time. Whoever asks during a run shares one further run after it,
 * which sees everything that was news by then.
 */
export function singleRun(task: () => Promise<void>): () => Promise<void> {
  let running: Promise<void> | null = null;
  let next: Promise<void> | null = null;

  function run(): Promise<void> {
    if (!running) {
      running = task().finally(() => {
        running = null;
      });
      return running;
    }
    const runNext = () => {
      next = null;
      return run();
    };
    next ??= running.then(runNext, runNext);
    return next;
  }
  return run;
}

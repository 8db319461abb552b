/**
 * Runs a task at the next moment without work, at the latest after `latestMs`.
 * Where the platform does not tell such moments, it runs after `fallbackMs`. Gives a function that cancels it.
 */
export function whenIdle(task: () => void, latestMs: number, fallbackMs: number): () => void {
  if (typeof requestIdleCallback !== 'function') {
    const timer = setTimeout(task, fallbackMs);
    return () => clearTimeout(timer);
  }
  const handle = requestIdleCallback(task, {timeout: latestMs});
  return () => cancelIdleCallback(handle);
}

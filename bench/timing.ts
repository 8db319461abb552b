const MAX_ROUNDS = 9;
const MIN_ROUNDS = 3;
/** Slow cases vary less, so they get fewer rounds. */
const ENOUGH_MS = 3000;
/** A shorter sample would mostly show how finely the system counts. */
const SAMPLE_MS = 20;

export interface TimedCase {
  /** Not timed. It goes before each run. */
  prepare?: () => unknown;
  run: () => unknown;
  /** How often one run does the work whose time is asked for. */
  repeats?: number;
}

async function sample({prepare, run, repeats = 1}: TimedCase): Promise<number> {
  let spent = 0;
  let runs = 0;
  while (spent < SAMPLE_MS) {
    await prepare?.();
    const start = performance.now();
    await run();
    spent += performance.now() - start;
    runs += repeats;
  }
  return spent / runs;
}

/** What one run of each takes in milliseconds, the best of several turns that the two take one after the other. */
export async function timeBoth(small: TimedCase, large: TimedCase): Promise<{small: number; large: number}> {
  const best = {small: Infinity, large: Infinity};
  const start = performance.now();
  for (let round = 0; round < MAX_ROUNDS; round++) {
    if (round >= MIN_ROUNDS && performance.now() - start > ENOUGH_MS) break;
    best.small = Math.min(best.small, await sample(small));
    best.large = Math.min(best.large, await sample(large));
  }
  return best;
}

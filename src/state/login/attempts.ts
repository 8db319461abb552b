export interface Attempt {
  /** The outcome still matters: no other attempt went through before it. */
  counts(): boolean;
  isLatest(): boolean;
  /** Ends all attempts made so far, because this one went through. */
  settle(): void;
}

/**
 * Orders tries with a one-time code. A retyped digit sends the code again while the first try is
 * under way; once one goes through the code is used up, and the others can only be refused.
 */
export function createAttempts(): () => Attempt {
  let latest = 0;
  let settled = 0;
  return () => {
    latest += 1;
    const own = latest;
    return {
      counts: () => own > settled,
      isLatest: () => own === latest,
      settle: () => {
        settled = latest;
      },
    };
  };
}

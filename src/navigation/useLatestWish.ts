import {useCallback, useEffect, useRef} from 'react';
import {useWhileInFront} from './useWhileInFront';

/**
 * For what opens only once an answer has come: a user who has gone on is not fetched back. Call it as he asks. What
 * it gives tells later whether he still waits: he has neither left the screen, or the subject that he asked about, nor
 * asked for something else.
 */
export function useLatestWish(subject?: unknown): () => () => boolean {
  const latest = useRef(0);
  const drop = useCallback(() => void (latest.current += 1), []);
  useWhileInFront(useCallback(() => drop, [drop]));
  useEffect(() => drop, [drop, subject]);
  return useCallback(() => {
    drop();
    const wish = latest.current;
    return () => latest.current === wish;
  }, [drop]);
}

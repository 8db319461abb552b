import {useCallback, useRef} from 'react';
import {useWhileInFront} from './useWhileInFront';

/**
 * For what opens only once an answer has come: a user who has gone on is not fetched back. Call it as he asks. What
 * it gives tells later whether he still waits: he has neither left the screen nor asked for something else on it.
 */
export function useLatestWish(): () => () => boolean {
  const latest = useRef(0);
  const drop = useCallback(() => void (latest.current += 1), []);
  useWhileInFront(useCallback(() => drop, [drop]));
  return useCallback(() => {
    drop();
    const wish = latest.current;
    return () => latest.current === wish;
  }, [drop]);
}

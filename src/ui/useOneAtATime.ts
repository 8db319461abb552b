import {useCallback, useRef, useState} from 'react';

/** Runs a task unless the last one is still under way; tells whether one is. A task without a promise is over at once. */
export function useOneAtATime(): [isBusy: boolean, run: (task: () => unknown) => Promise<void>] {
  const [isBusy, setIsBusy] = useState(false);
  // A second press may come before the first has changed what is drawn.
  const isTaken = useRef(false);

  const run = useCallback(async (task: () => unknown) => {
    if (isTaken.current) return;
    isTaken.current = true;
    try {
      const work = task();
      if (!(work instanceof Promise)) return;
      setIsBusy(true);
      await work;
    } finally {
      isTaken.current = false;
      setIsBusy(false);
    }
  }, []);
  return [isBusy, run];
}

import {useRef, useState} from 'react';

/** Runs a task unless the last one is still under way; tells whether one is. */
export function useOneAtATime(): [isBusy: boolean, run: (task: () => Promise<void>) => Promise<void>] {
  const [isBusy, setIsBusy] = useState(false);
  // A second press may come before the first has changed what is drawn.
  const isTaken = useRef(false);

  async function run(task: () => Promise<void>) {
    if (isTaken.current) return;
    isTaken.current = true;
    setIsBusy(true);
    try {
      await task();
    } finally {
      isTaken.current = false;
      setIsBusy(false);
    }
  }
  return [isBusy, run];
}

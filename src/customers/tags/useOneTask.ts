import {useLayoutEffect, useRef, useState} from 'react';

/** Runs one task at a time; whoever asks during a run is ignored. For a dialog, say whether it is open. */
export function useOneTask(isOpen = true) {
  const isRunning = useRef(false);
  const [isBusy, setIsBusy] = useState(false);
  const opening = useRef({isOpen});
  useLayoutEffect(() => {
    opening.current = {isOpen};
  }, [isOpen]);

  /** During a run the dialog can be closed, and opened for something else: the task can ask before it touches it. */
  async function run(task: (isStillOpen: () => boolean) => Promise<void>) {
    // The state shows a press later than the next press can come.
    if (isRunning.current) return;
    isRunning.current = true;
    setIsBusy(true);
    const own = opening.current;
    try {
      await task(() => opening.current === own);
    } finally {
      isRunning.current = false;
      setIsBusy(false);
    }
  }
  return {isBusy, run};
}

export type OneTask = ReturnType<typeof useOneTask>;

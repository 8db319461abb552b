import {useRef, useState} from 'react';

/** Runs one task at a time; whoever asks during a run is ignored. */
export function useOneTask() {
  const isRunning = useRef(false);
  const [isBusy, setIsBusy] = useState(false);

  async function run(task: () => Promise<void>) {
    // The state shows a press later than the next press can come.
    if (isRunning.current) return;
    isRunning.current = true;
    setIsBusy(true);
    try {
      await task();
    } finally {
      isRunning.current = false;
      setIsBusy(false);
    }
  }
  return {isBusy, run};
}

export type OneTask = ReturnType<typeof useOneTask>;

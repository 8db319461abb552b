import {useLayoutEffect, useRef} from 'react';
import {useOneAtATime} from './useOneAtATime';

/** Runs one task at a time; whoever asks during a run is ignored. For a dialog, say whether it is open. */
export function useOneTask(isOpen = true) {
  const [isBusy, runAlone] = useOneAtATime();
  const opening = useRef({isOpen});
  useLayoutEffect(() => {
    opening.current = {isOpen};
    // Leaving the screen closes its dialog too.
    return () => void (opening.current = {isOpen: false});
  }, [isOpen]);

  /**
   * The dialog may be closed during a run and opened for something else: a task asks `isStillOpen` before it touches
   * it.
   */
  function run(task: (isStillOpen: () => boolean) => Promise<void>) {
    const own = opening.current;
    return runAlone(() => task(() => opening.current === own));
  }
  return {isBusy, run};
}

export type OneTask = ReturnType<typeof useOneTask>;

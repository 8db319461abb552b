import {useLayoutEffect, useRef} from 'react';
import {useOneAtATime} from './useOneAtATime';

/** Runs one task at a time; whoever asks during a run is ignored. For a dialog, say whether it is open. */
export function useOneTask(isOpen = true) {
  const [isBusy, runAlone] = useOneAtATime();
  const opening = useRef({isOpen});
  useLayoutEffect(() => {
    opening.current = {isOpen};
    // Who leaves has closed it too.
    return () => void (opening.current = {isOpen: false});
  }, [isOpen]);

  /** During a run the dialog can be closed, and opened for something else: the task can ask before it touches it. */
  function run(task: (isStillOpen: () => boolean) => Promise<void>) {
    const own = opening.current;
    return runAlone(() => task(() => opening.current === own));
  }
  return {isBusy, run};
}

export type OneTask = ReturnType<typeof useOneTask>;

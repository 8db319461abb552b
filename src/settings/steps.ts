import {useRef, useState} from 'react';
import {showToast} from '@/core/toast';

/** Tells the user why a step did not go through. Always false, for the step to hand on. */
export function refuse(text: string, logLine?: string, cause?: unknown): false {
  if (logLine) console.error(logLine, cause);
  showToast(text, 'error');
  return false;
}

export interface Step {
  /** Tells the user its outcome itself, and the caller whether it went through. */
  run: () => Promise<boolean>;
  /** The log's line and the user's text for a step that throws. */
  mishap: [logLine: string, text: string];
}

/** Runs one step at a time. */
export function useSteps() {
  const [isBusy, setIsBusy] = useState(false);
  // A second press may come before the first has changed what is drawn.
  const isTaken = useRef(false);

  async function take({run, mishap: [logLine, text]}: Step): Promise<boolean> {
    if (isTaken.current) return false;
    isTaken.current = true;
    setIsBusy(true);
    const isDone = await run().catch(failure => refuse(text, logLine, failure));
    isTaken.current = false;
    setIsBusy(false);
    return isDone;
  }

  return {isBusy, take};
}

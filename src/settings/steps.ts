import {showToast} from '@/core/toast';
import {useOneAtATime} from '@/ui/useOneAtATime';

/** Tells the user why a step did not go through. Always false, for the step to hand on. */
export function refuse(text: string, logLine?: string, cause?: unknown): false {
  if (logLine) console.error(logLine, cause);
  showToast(text, 'error');
  return false;
}

export interface Step {
  /** Tells the user its outcome itself. */
  run: () => Promise<unknown>;
  /** The log's line and the user's text for a step that throws. */
  mishap: [logLine: string, text: string];
}

/** Runs one step at a time. */
export function useSteps() {
  const [isBusy, runAlone] = useOneAtATime();
  const take = ({run, mishap: [logLine, text]}: Step) =>
    runAlone(async () => {
      await run().catch(failure => refuse(text, logLine, failure));
    });
  return {isBusy, take};
}

import {useEffect, useState} from 'react';
import {isStartMarkShown} from './startMark';

/** Most waits are over before this, and a notice that only flashes makes them feel longer. */
const NOTICE_DELAY_MS = 200;

/** Whether a wait has lasted long enough to be told. */
export function useIsLate(isLateAlready?: () => boolean): boolean {
  const [isLate, setIsLate] = useState(isLateAlready ?? false);
  useEffect(() => {
    const timer = setTimeout(() => setIsLate(true), NOTICE_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);
  return isLate;
}

/** How many spinners show. A wait that follows another one shows its own at once, so that none flickers in between. */
let shown = 0;

/** Whether a wait shows its spinner by now. One that was asked for shows it at once. */
export function useSpinner(isAskedFor = false): boolean {
  const isLate = useIsLate(() => isAskedFor || shown > 0 || isStartMarkShown());
  useEffect(() => {
    if (!isLate) return;
    shown++;
    return () => void shown--;
  }, [isLate]);
  return isLate;
}

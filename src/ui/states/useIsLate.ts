import {useEffect, useState} from 'react';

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

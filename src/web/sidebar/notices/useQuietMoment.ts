import {useEffect, useState} from 'react';
import {focusedField} from '@/device/repairs/dialogFocus';

const LOOK_AGAIN_MS = 500;

/** Waits until nobody writes: a dialog that comes unasked would take the keys, and Enter with them. */
export function useQuietMoment(isWanted: boolean): boolean {
  const [isQuiet, setIsQuiet] = useState(false);
  if (!isWanted && isQuiet) setIsQuiet(false);
  const isWaiting = isWanted && !isQuiet;
  useEffect(() => {
    if (!isWaiting) return;
    const look = () => setIsQuiet(!focusedField());
    look();
    const timer = setInterval(look, LOOK_AGAIN_MS);
    return () => clearInterval(timer);
  }, [isWaiting]);
  return isWanted && isQuiet;
}

import {useEffect, useState} from 'react';
import {isWriting} from '@/device/repairs/dialogFocus';
import {isPageCovered} from './coveredPage';

const LOOK_AGAIN_MS = 500;

/** Waits until nobody writes, nor has a dialog open: one that comes unasked would take the keys, and Enter with them. */
export function useQuietMoment(isWanted: boolean, earliestMs = 0): boolean {
  const [isQuiet, setIsQuiet] = useState(false);
  if (!isWanted && isQuiet) setIsQuiet(false);
  const isWaiting = isWanted && !isQuiet;
  useEffect(() => {
    if (!isWaiting) return;
    let timer: ReturnType<typeof setTimeout>;
    const look = () => {
      if (isPageCovered() || isWriting()) timer = setTimeout(look, LOOK_AGAIN_MS);
      else setIsQuiet(true);
    };
    if (earliestMs > 0) timer = setTimeout(look, earliestMs);
    else look();
    return () => clearTimeout(timer);
  }, [earliestMs, isWaiting]);
  return isWanted && isQuiet;
}

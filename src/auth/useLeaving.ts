import {useEffect, useEffectEvent} from 'react';
import type {MobileNavigation} from '@/navigation/navigate';

/** Runs when the screen is left for good, be it by its arrow, the phone's back key or a swipe. */
export function useLeaving(navigation: MobileNavigation | undefined, onLeave: () => void): void {
  const leave = useEffectEvent(onLeave);
  useEffect(() => navigation?.addListener('beforeRemove', () => leave()), [navigation]);
}

import {useEffect, useEffectEvent} from 'react';
import type {MobileNavigation} from '@/navigation/navigate';

/**
 * Runs when the screen is left for good, be it by its arrow, the phone's back key or a swipe.
 * Without a navigator no screen stays beneath another, so each move leaves it.
 */
export function useLeaving(navigation: MobileNavigation | undefined, onLeave: () => void): void {
  const leave = useEffectEvent(onLeave);
  useEffect(() => {
    const listener = () => leave();
    return navigation ? navigation.addListener('beforeRemove', listener) : listener;
  }, [navigation]);
}

import {useEffect, useEffectEvent} from 'react';
import {onReconnect} from '@/core/request/onReconnect';

/** Whoever waits before something that failed need not ask again himself once the network is back. */
export function useRetryOnReconnect(hasFailed: boolean, retry: () => unknown): void {
  const tryAgain = useEffectEvent(retry);
  useEffect(() => (hasFailed ? onReconnect(() => void tryAgain()) : undefined), [hasFailed]);
}

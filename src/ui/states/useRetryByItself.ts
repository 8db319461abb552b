import {useEffect, useEffectEvent} from 'react';
import {AppState} from 'react-native';
import {isOfflineNow} from '@/core/request/connection';
import {onReconnect} from '@/core/request/onReconnect';

const TRY_AGAIN_MS = 15_000;

/**
 * Whoever waits before something that failed need not ask again himself: as soon as the network is back, and now and
 * then while the server is in trouble, it is asked for by itself.
 */
export function useRetryByItself(hasFailed: boolean, retry: () => unknown): void {
  const tryAgain = useEffectEvent(async () => {
    try {
      await retry();
    } catch {
      // What has failed still says so.
    }
  });
  useEffect(() => {
    if (!hasFailed) return undefined;
    const stop = onReconnect(() => void tryAgain());
    const timer = setInterval(() => {
      if (AppState.currentState !== 'background' && !isOfflineNow()) void tryAgain();
    }, TRY_AGAIN_MS);
    return () => {
      stop();
      clearInterval(timer);
    };
  }, [hasFailed]);
}

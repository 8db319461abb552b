import {useEffect, useEffectEvent, useRef} from 'react';
import {AppState} from 'react-native';
import {isOfflineNow} from '@/core/request/connection';
import {onReconnect} from '@/core/request/onReconnect';
import {onReturnToFront} from '@/device/browsing/returnToFront';

const FIRST_PAUSE_MS = 15_000;
const LONGEST_PAUSE_MS = 120_000;

/**
 * Whoever waits before something that failed need not ask again himself: as soon as he or the network is back, and now
 * and then while the server is in trouble, it is asked for by itself. The pauses grow: a server in trouble has many who ask.
 */
export function useRetryByItself(hasFailed: boolean, retry: () => unknown): void {
  const tryAgain = useEffectEvent(async () => {
    try {
      await retry();
    } catch {
      // What has failed still says so.
    }
  });
  const pauseMs = useRef(FIRST_PAUSE_MS);
  useEffect(() => {
    if (!hasFailed) return undefined;
    const stops = [onReconnect(tryAgain), onReturnToFront(tryAgain)];
    let timer: ReturnType<typeof setTimeout>;
    const wait = () => {
      timer = setTimeout(() => {
        if (AppState.currentState !== 'background' && !isOfflineNow()) {
          pauseMs.current = Math.min(pauseMs.current * 2, LONGEST_PAUSE_MS);
          void tryAgain();
        }
        wait();
      }, pauseMs.current);
    };
    wait();
    return () => {
      stops.forEach(stop => stop());
      clearTimeout(timer);
    };
  }, [hasFailed]);
}

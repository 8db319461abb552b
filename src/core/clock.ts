import {useSyncExternalStore} from 'react';
import {onReturnToFront} from '@/device/browsing/returnToFront';
import {getCurrentDate} from './time';

const MINUTE_MS = 60_000;

const listeners = new Set<() => void>();
let ticks = 0;
const tick = () => {
  ticks++;
  listeners.forEach(tell => tell());
};
let stop: (() => void) | undefined;

function start(): () => void {
  const timer = setInterval(tick, MINUTE_MS);
  // Timers may stand still while the app is out of sight.
  const stopWatching = onReturnToFront(tick);
  return () => {
    clearInterval(timer);
    stopWatching();
  };
}

/** Calls the listener every minute until the returned function is called. All labels share one timer. */
function onMinute(listener: () => void): () => void {
  listeners.add(listener);
  stop ??= start();
  return () => {
    listeners.delete(listener);
    if (listeners.size > 0) return;
    stop?.();
    stop = undefined;
  };
}

/** What `read` makes of a time, such as "5分钟前", for as long as it is true. The caller is drawn again only with another text. */
export const useTimeLabel = (read: () => string): string => useSyncExternalStore(onMinute, read, read);

/** Another number whenever such texts may have changed, for a list that follows the clock for all its rows. */
export const useTicks = (): number => useSyncExternalStore(onMinute, () => ticks);

/** Today's date, for what goes by days. */
export const useToday = (): string => useTimeLabel(getCurrentDate);

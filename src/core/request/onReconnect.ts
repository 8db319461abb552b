import {isOfflineNow, watchConnection} from './connection';
import {createRetries} from './retries';

const SUBJECT = 'network';
/** Lost requests are repeated by themselves (retries.ts). Listeners hear later, so that they don't ask for the same. */
const HEAD_START_MS = 1000;
/** After so long a connection counts as good. One that comes and goes is looked for with ever longer pauses. */
const STEADY_MS = 60_000;

const listeners = new Set<() => void>();

/** While requests don't get out, the network is looked for: once, however many wait for it. */
function watchNetwork(): () => void {
  const looks = createRetries();
  // The look itself notes the connection that it finds.
  const look = () => looks.note(SUBJECT, true, () => {});
  const tellAll = () => [...listeners].forEach(tell => tell());
  let timers: ReturnType<typeof setTimeout>[] = [];
  if (isOfflineNow()) look();
  const stop = watchConnection(isOffline => {
    timers.forEach(clearTimeout);
    timers = [];
    if (isOffline) look();
    else timers = [setTimeout(tellAll, HEAD_START_MS), setTimeout(() => looks.drop(SUBJECT), STEADY_MS)];
  });
  return () => {
    stop();
    timers.forEach(clearTimeout);
    looks.stop();
  };
}

let stopWatching: (() => void) | undefined;

/** Tells each time that requests get out again, until the result is called. */
export function onReconnect(listener: () => void): () => void {
  const tell = () => listener();
  listeners.add(tell);
  stopWatching ??= watchNetwork();
  return () => {
    listeners.delete(tell);
    if (listeners.size > 0) return;
    stopWatching?.();
    stopWatching = undefined;
  };
}

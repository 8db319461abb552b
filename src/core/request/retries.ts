import {AppState} from 'react-native';
import {probeSseNetworkReady} from './networkProbe';

/** The pause before each further question; the last one holds from then on. */
const RETRY_PAUSES_MS = [2000, 3000, 5000, 8000, 13_000, 20_000] as const;
const LOOK_AGAIN_MS = 3000;

/**
 * Asks after the pause, once the app is in front and has a network. Without one only the network is looked for, so
 * that its return is noticed soon however long the pauses have grown. The result calls it off.
 */
function askAtNextChance(pauseMs: number, ask: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;

  function lookAfter(ms: number): void {
    clearTimeout(timer);
    const own = setTimeout(async () => {
      if (AppState.currentState === 'background') return;
      const isThere = await probeSseNetworkReady();
      if (timer !== own) return;
      // By the clock, so that all who wait for the network look together, and share one look.
      if (!isThere) return lookAfter(LOOK_AGAIN_MS - (Date.now() % LOOK_AGAIN_MS));
      callOff();
      ask();
    }, ms);
    timer = own;
  }

  function callOff(): void {
    clearTimeout(timer);
    timer = undefined;
    comebacks.remove();
  }

  const comebacks = AppState.addEventListener('change', state => state === 'active' && lookAfter(0));
  lookAfter(pauseMs);
  return callOff;
}

export type Retries = ReturnType<typeof createRetries>;

/** What went unanswered is itself asked again, with growing pauses, until somebody answers or the owner stops. */
export function createRetries() {
  const open = new Map<unknown, {misses: number; callOff: () => void}>();

  function drop(subject: unknown): void {
    open.get(subject)?.callOff();
    open.delete(subject);
  }

  return {
    /** Tells how a question ended. Any answer, a refusal too, ends the asking. `askAgain` reports here in its turn. */
    note(subject: unknown, noAnswer: boolean | undefined, askAgain: () => unknown): void {
      const misses = open.get(subject)?.misses ?? 0;
      drop(subject);
      if (!noAnswer) return;
      const pause = RETRY_PAUSES_MS[Math.min(misses, RETRY_PAUSES_MS.length - 1)]!;
      open.set(subject, {misses: misses + 1, callOff: askAtNextChance(pause, askAgain)});
    },

    /** The subject is settled in another way. */
    drop,

    /** The session is over. */
    stop(): void {
      for (const subject of open.keys()) drop(subject);
    },
  };
}

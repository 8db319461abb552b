import {probeSseNetworkReady} from './networkProbe';

const LOOK_AGAIN_MS = 3000;

/** Looks for the backend while it cannot be reached, and tells when that has passed. */
export function createNetworkWatch(onReturn: () => void) {
  // Each look belongs to one watch; those of an ended one say nothing any more.
  let watch: object | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function look(own: object, wasAway: boolean): Promise<void> {
    const isThere = await probeSseNetworkReady();
    if (watch !== own) return;
    if (!isThere) {
      timer = setTimeout(() => void look(own, true), LOOK_AGAIN_MS);
      return;
    }
    watch = undefined;
    if (wasAway) onReturn();
  }

  return {
    /** A request got no answer. Nothing follows when the network turns out to be there. */
    start(): void {
      if (watch) return;
      watch = {};
      void look(watch, false);
    },
    stop(): void {
      watch = undefined;
      clearTimeout(timer);
    },
  };
}

import {getEnvVar} from '../env';
import {noteConnection} from './connection';

export const NETWORK_PROBE_TIMEOUT_MS = 2500;

let running: Promise<boolean> | undefined;

/** Whether the backend can be reached. Any answer will do, also a refusal. Whoever asks meanwhile shares the look. */
export function probeSseNetworkReady(): Promise<boolean> {
  running ??= probe().finally(() => {
    running = undefined;
  });
  return running;
}

async function probe(): Promise<boolean> {
  const address = getEnvVar('EXPO_PUBLIC_SSE_BASE_URL');
  if (!address) return true;
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), NETWORK_PROBE_TIMEOUT_MS);
  try {
    // A browser hides answers that do not name the app's origin; that there is one is enough here.
    await fetch(address, {method: 'GET', mode: 'no-cors', signal: abort.signal});
    noteConnection(false);
    return true;
  } catch (error) {
    console.log('[ChatInput] Network probe failed:', error);
    return false;
  } finally {
    clearTimeout(timer);
  }
}

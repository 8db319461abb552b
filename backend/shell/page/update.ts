import type {StandShellControls} from '../types.ts';

const INSTALLED_KEY = 'shell-update-installed';
const TOTAL_BYTES = 85 * 1024 * 1024;
const STEPS = 40;
const STEP_MS = 200;

const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms));

/** Finds a new version, fetches it and starts the app anew. After that there is none until the tab is closed. */
export async function playUpdate(emit: StandShellControls['emit']): Promise<void> {
  emit('app-update-status', {type: 'checking'});
  await wait(1200);
  if (sessionStorage.getItem(INSTALLED_KEY)) return emit('app-update-status', {type: 'none'});

  emit('app-update-status', {type: 'available'});
  for (let step = 1; step <= STEPS; step++) {
    await wait(STEP_MS);
    if (!navigator.onLine)
      return emit('app-update-status', {type: 'error', error: 'net::ERR_NETWORK_CHANGED'});
    emit('app-update-progress', {
      percent: (100 * step) / STEPS,
      transferred: (TOTAL_BYTES * step) / STEPS,
      total: TOTAL_BYTES,
      bytesPerSecond: (TOTAL_BYTES / STEPS / STEP_MS) * (900 + 200 * Math.random()),
    });
  }
  await wait(1000);
  sessionStorage.setItem(INSTALLED_KEY, 'yes');
  location.reload();
}

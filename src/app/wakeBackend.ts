import {AppState} from 'react-native';
import {getEnvVar} from '@/core/env';

function sendWakeRequest(reason: 'cold-start' | 'resume') {
  console.log('[network wake]', reason);
  fetch(`${getEnvVar('EXPO_PUBLIC_SSE_BASE_URL')}/ping`, {cache: 'no-store'}).catch(() => {
    // Nothing waits for the answer: the request only wakes the network and the server.
  });
}

/** Wakes the backend now, if the app is in front, and at each return to the front. */
export function wakeBackendWhenInFront(): void {
  let lastState = AppState.currentState;
  if (lastState === 'active') sendWakeRequest('cold-start');
  AppState.addEventListener('change', state => {
    const wasAway = lastState === 'background' || lastState === 'inactive';
    if (wasAway && state === 'active') sendWakeRequest('resume');
    lastState = state;
  });
}

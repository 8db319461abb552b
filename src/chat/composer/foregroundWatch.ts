import {AppState, type AppStateStatus} from 'react-native';
import {probeSseNetworkReady} from '@/core/request/networkProbe';

/** The wait before each look for the network after a return to the foreground. */
export const NETWORK_RESUME_DELAYS_MS = [0, 500, 1000, 2000, 3000, 3000, 3000, 3000, 3000, 3000];

type ForegroundHandlers = {
  /** The app left the foreground, where no stream lasts. */
  onLeave: () => void;
  /** Streams may start again: the network is back, or waiting for it any longer would only block them. */
  onReady: () => void;
};

const isBackground = (state: string | null | undefined) => state === 'background' || state === 'inactive';

export const isInForeground = (): boolean => !isBackground(AppState.currentState);

/** Follows the app's ways to the background and back until the returned function is called. */
export function watchForeground({onLeave, onReady}: ForegroundHandlers): () => void {
  // Raised by every change, so that only the newest return can act.
  let generation = 0;
  let isProbing = false;
  let resumeTimer: ReturnType<typeof setTimeout> | undefined;

  function clearNetworkResumeTimer(): void {
    clearTimeout(resumeTimer);
    resumeTimer = undefined;
  }

  function finishProbing(): void {
    isProbing = false;
    onReady();
  }

  function resumeCurrentConversationWhenNetworkReady(current: number, attempt: number): void {
    clearNetworkResumeTimer();
    resumeTimer = setTimeout(async () => {
      const isReady = await probeSseNetworkReady();
      if (current !== generation) return;
      if (isReady || attempt + 1 === NETWORK_RESUME_DELAYS_MS.length) finishProbing();
      else resumeCurrentConversationWhenNetworkReady(current, attempt + 1);
    }, NETWORK_RESUME_DELAYS_MS[attempt]);
  }

  function handleAppStateChange(state: AppStateStatus): void {
    generation += 1;
    clearNetworkResumeTimer();
    if (isBackground(state)) {
      console.log('[ChatInput] App going to background, stopping all SSE streams');
      isProbing = false;
      onLeave();
    } else if (state === 'active') {
      console.log('[ChatInput] App returning to foreground, waiting for network');
      isProbing = true;
      resumeCurrentConversationWhenNetworkReady(generation, 0);
    }
  }

  const subscription = AppState.addEventListener('change', handleAppStateChange);
  return () => {
    generation += 1;
    clearNetworkResumeTimer();
    subscription.remove();
    if (isProbing) finishProbing();
  };
}

import {pause} from '@/core/pause';
import {failureText} from '@/core/request/failureText';
import {
  oneTalkEventEmitter,
  triggerOneTalkSyncSessionListEndEvent,
  triggerOneTalkSyncSessionListStartEvent,
} from '../eventHub';
import {learnSellerFrom, setOneTalkLoggedIn} from '../loginState';
import type {EventMessage, LoginStatusMessage} from '../protocol';
import {getOneTalkAPI} from '../registry';
import {handleSessionsUpdatedBatch} from './uploads';

/** The page reports the seller before it has drawn its list. */
const LIST_WAIT_MS = 2000;

export interface HandlerOptions {
  /** Set from a sign-in until its end, so that reloads of the page start no further sync. */
  initializedRef: {current: boolean};
}

async function runFirstSync({initializedRef}: HandlerOptions) {
  triggerOneTalkSyncSessionListStartEvent();
  await pause(LIST_WAIT_MS);
  try {
    const page = getOneTalkAPI();
    if (!page) throw new Error('OneTalk API not available');
    const sessions = await page.loadSessionList();
    learnSellerFrom(sessions);
    console.info('[OneTalk] Auto-sync loaded', sessions.length, 'sessions');
    await handleSessionsUpdatedBatch(sessions);
    triggerOneTalkSyncSessionListEndEvent();
  } catch (failure) {
    console.error('[OneTalk:handleLoginStatus] Error loading session list:', failureText(failure));
    initializedRef.current = false;
  }
}

/** Notes who is signed in to the page, and stores the list once after each sign-in. */
export function handleLoginStatus(
  {isLoggedIn, aliId, name}: LoginStatusMessage,
  options: HandlerOptions,
): void {
  const {initializedRef} = options;
  if (!isLoggedIn) {
    initializedRef.current = false;
    setOneTalkLoggedIn(false);
    return;
  }

  const wasInitialized = initializedRef.current;
  initializedRef.current = true;
  setOneTalkLoggedIn(true, {id: aliId, name});
  if (wasInitialized) {
    console.debug('[OneTalk:handleLoginStatus] Already initialized, skipping duplicate login event');
    return;
  }
  console.info('[OneTalk:handleLoginStatus] The seller is logged in:', aliId);
  void runFirstSync(options);
}

/** Handles what the page says unasked. */
export function createMessageHandler(options: HandlerOptions) {
  return (message: LoginStatusMessage | EventMessage): void => {
    try {
      if (message.type === 'LOGIN_STATUS') return handleLoginStatus(message, options);
      console.info(
        '[OneTalk:messageHandler] Received NEW_TM_UNREAD_MESSAGES event:',
        message.data.sessions.length,
      );
      oneTalkEventEmitter.emit(message.name, message.data);
    } catch (failure) {
      console.error('[OneTalk:messageHandler] Failed to handle message:', failureText(failure));
    }
  };
}

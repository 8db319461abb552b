import {failureText} from '@/core/request/failureText';
import {
  oneTalkEventEmitter,
  triggerOneTalkSyncSessionListEndEvent,
  triggerOneTalkSyncSessionListStartEvent,
} from '../eventHub';
import {getOneTalkLoginState, setOneTalkLoggedIn} from '../loginState';
import type {ListMessage, LoginStatusMessage} from '../protocol';
import {getOneTalkAPI} from '../registry';
import {takeTop} from './unreadNews';

interface HandlerOptions {
  /** Set from a sign-in until its end, so that reloads of the page start no further sync. */
  initializedRef: {current: boolean};
}

/** Only tells when the list has come: the workspace hears of its rows by an event, and stores them. */
async function runFirstSync({initializedRef}: HandlerOptions) {
  triggerOneTalkSyncSessionListStartEvent();
  try {
    const page = getOneTalkAPI();
    if (!page) throw new Error('OneTalk API not available');
    const sessions = await page.loadSessionList();
    console.info('[OneTalk] Auto-sync loaded', sessions.length, 'sessions');
    triggerOneTalkSyncSessionListEndEvent();
  } catch (failure) {
    console.error('[OneTalk:handleLoginStatus] Error loading session list:', failureText(failure));
    initializedRef.current = false;
  }
}

/** Notes who is signed in to the page, and tells when the list has come after a sign-in. */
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
  return (message: LoginStatusMessage | ListMessage): void => {
    try {
      if (message.type === 'LOGIN_STATUS') return handleLoginStatus(message, options);
      const {sessions, hasGrown} = message.data;
      const aliId = sessions.at(-1)?.ownerAliId;
      // The list can come before the word that somebody is signed in.
      if (aliId && aliId !== getOneTalkLoginState().id) {
        handleLoginStatus({type: 'LOGIN_STATUS', isLoggedIn: true, aliId}, options);
      }
      oneTalkEventEmitter.emit(message.name, takeTop(sessions), hasGrown);
    } catch (failure) {
      console.error('[OneTalk:messageHandler] Failed to handle message:', failureText(failure));
    }
  };
}

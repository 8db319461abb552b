import {useCallback, useEffect, useState} from 'react';
import {useAuthContext} from '@/core/session/AuthProvider';
import type {AuthData} from '@/core/session/types';
import {showDialog} from '@/device/dialog';
import {useQuietMoment} from '@/ui/layers/useQuietMoment';
import {oneTalkEventEmitter, triggerOneTalkShowWebViewEvent, useOneTalkEvent} from '../eventHub';
import {subscribeOneTalkLoginState} from '../loginState';
import {noteLossTold, noteSignIn, useLostSignIn} from '../lostSignIn';
import {resetInbox} from '../resetInbox';

export interface ServiceProps {
  onServiceReady?: () => void;
}

/** Where the page stands. It is "leaving" only where it slides away. */
export type Presence = 'hidden' | 'shown' | 'leaving';

interface InboxService {
  /** Whether the page is to be loaded at all. */
  isActive: boolean;
  /** Changes when the page has to be loaded anew. */
  pageKey: number;
  presence: Presence;
  handleHideLogin(): void;
  hide(): void;
}

/** Keeps the inbox page loaded while the user is signed in, and brings it out for the seller's sign-in. */
export function useInboxService({onServiceReady}: ServiceProps): InboxService {
  const session = useAuthContext(auth => auth.authData);
  const [presence, setPresence] = useState<Presence>('hidden');
  // The sign-out is announced before the session goes.
  const [endedSession, setEndedSession] = useState<AuthData | null>(null);
  const [resets, setResets] = useState({begun: 0, ended: 0});

  const isActive = session !== null && session !== endedSession && resets.begun === resets.ended;
  if (!session && presence !== 'hidden') setPresence('hidden');

  const hide = useCallback(() => setPresence('hidden'), []);
  const handleHideLogin = useCallback(() => setPresence(now => (now === 'shown' ? 'leaving' : now)), []);

  async function reset() {
    console.info('[OneTalk:event.logout] Received OneTalkLogout event, resetting OneTalk state');
    hide();
    setResets(({begun, ended}) => ({begun: begun + 1, ended}));
    await resetInbox();
    setResets(({begun, ended}) => ({begun, ended: ended + 1}));
  }

  useOneTalkEvent('OneTalkLogout', () => {
    console.log('OneTalk service stopping due to oneTalkLogout event');
    void reset();
  });
  useOneTalkEvent('OvraLogout', () => {
    console.log('OneTalk service stopping due to logout event');
    setEndedSession(session);
    void reset();
  });
  useOneTalkEvent('OneTalkShowWebView', () => {
    console.log('OneTalkShowWebView event received');
    // Who asks for the page is still here: the sign-out has failed.
    setEndedSession(null);
    setPresence('shown');
  });

  useEffect(
    () =>
      subscribeOneTalkLoginState(state => {
        if (state.isLoggedIn) hide();
        if (noteSignIn(state)) oneTalkEventEmitter.emit('OneTalkSignInLost');
      }),
    [hide],
  );
  useTellLostSignIn(presence === 'shown');

  useEffect(() => {
    if (session) onServiceReady?.();
    else console.log('OneTalk service stopped - user not authenticated');
  }, [session, onServiceReady]);

  return {isActive, pageKey: resets.begun, presence, handleHideLogin, hide};
}

/** The page can pass its login site on the way, and whoever needs the inbox brings out the sign-in himself. */
const TELL_AFTER_MS = 1500;

function useTellLostSignIn(isSignInShown: boolean): void {
  const isUntold = useLostSignIn() === 'lost';
  const isDue = useQuietMoment(isUntold && !isSignInShown, TELL_AFTER_MS);
  useEffect(() => {
    if (isUntold && (isSignInShown || isDue)) noteLossTold();
    if (!isDue) return;
    showDialog('国际站登录已失效', '重新登录后，才能收到新询盘的提醒并回复买家。', [
      {text: '稍后', style: 'cancel'},
      {text: '重新登录', onPress: triggerOneTalkShowWebViewEvent},
    ]);
  }, [isDue, isSignInShown, isUntold]);
}

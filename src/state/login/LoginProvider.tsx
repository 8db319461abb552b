import {createContext, useEffect, useLayoutEffect, useRef, useState, type PropsWithChildren} from 'react';
import {createStore, type StoreApi} from 'zustand';
import {createAccessor, createStoreAccessor} from '@/core/accessor';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useIsCompact} from '@/ui/useIsCompact';
import {createApplicationMembers} from './application';
import {BLANK_FORM} from './contact';
import {createLinkedAccountMembers} from './linkedAccount';
import type {LoginContext} from './LoginContext';
import type {LoginAccess, LoginSurroundings} from './loginAccess';
import {createOAuthMembers} from './oauth';
import {createCodeMembers} from './oneTimeCode';
import {createSignInMembers} from './signIn';
import {createFormMembers} from './form';
import {keepStartedSignIn} from './startedSignIn';

const LoginStoreContext = createContext<StoreApi<LoginContext> | null>(null);

export const useLoginContext = createAccessor(
  LoginStoreContext,
  'useLoginContext must be used within a LoginProvider',
);

export const useLoginStore = createStoreAccessor(
  LoginStoreContext,
  'useLoginStore must be used within a LoginProvider',
);

function createLogin() {
  let around: LoginSurroundings = {
    session: null,
    setSession: () => Promise.resolve(),
    isCompact: true,
    currentPath: () => '',
    openPath: () => undefined,
  };
  const access: LoginAccess = {
    get: () => store.getState(),
    set: changes => store.setState(changes),
    around: () => around,
    held: {authDataTemp: null},
  };
  const store = createStore<LoginContext>(() => ({
    ...createFormMembers(access),
    ...createCodeMembers(access),
    ...createSignInMembers(access),
    ...createOAuthMembers(access),
    ...createLinkedAccountMembers(access),
    ...createApplicationMembers(access),
  }));
  return {
    store,
    follow(now: LoginSurroundings) {
      // The method and the number of a binding must not outlive the session that they were meant for.
      if (around.session && !now.session) store.setState({loginMethod: 'phone', loginForm: BLANK_FORM});
      around = now;
    },
  };
}

/** Holds a sign-in from the chosen method to the stored session. */
export function LoginProvider({children}: PropsWithChildren) {
  const [login] = useState(createLogin);
  const session = useAuthContext(auth => auth.authData);
  const setSession = useAuthContext(auth => auth.setAuthData);
  const isCompact = useIsCompact();
  const isLoading = useAuthContext(auth => auth.loading);
  const currentPath = useSimpleNavigation(router => router.getCurrentRoute);
  const openPath = useSimpleNavigation(router => router.navigate);

  useLayoutEffect(
    () => login.follow({session, setSession, isCompact, currentPath, openPath}),
    [login, session, setSession, isCompact, currentPath, openPath],
  );

  // Before the paint of the screen that it goes on with, and once it is known what the device holds.
  const wasLoaded = useRef(false);
  useLayoutEffect(() => {
    if (isLoading || wasLoaded.current) return;
    wasLoaded.current = true;
    keepStartedSignIn(login.store, session !== null);
  }, [isLoading, login, session]);

  // Ends the seconds that may still be counted.
  useEffect(() => () => login.store.getState().setOtpCountdown(0), [login]);

  return <LoginStoreContext.Provider value={login.store}>{children}</LoginStoreContext.Provider>;
}

import {useEffect, useRef} from 'react';
import {ROUTES} from '@/core/constants';
import {useAuthContext} from '@/core/session/AuthProvider';
import type {MobileNavigation} from '@/navigation/navigate';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {isBindingMethod} from '@/state/login/contact';
import {useLoginStore} from '@/state/login/LoginProvider';

/**
 * For a step of signing in that was opened by its address, as a page is that the browser loads again. With a session
 * there is only a number to bind or nothing to do here, and a code belongs to an address.
 */
export function useDueStep(navigation: MobileNavigation | undefined, needsAddress: boolean): void {
  const isLoading = useAuthContext(auth => auth.loading);
  const isSignedIn = useAuthContext(auth => auth.isAuthenticated);
  const login = useLoginStore();
  const openPath = useSimpleNavigation(router => router.navigate);
  // Checked on arrival only: what changes later are the steps of this very sign-in.
  const isChecked = useRef(false);

  useEffect(() => {
    if (navigation || isLoading || isChecked.current) return;
    isChecked.current = true;
    const {loginMethod, loginForm} = login.getState();
    if (isSignedIn && !isBindingMethod(loginMethod)) openPath(ROUTES.CHAT, {replace: true});
    else if (needsAddress && !loginForm.email && !loginForm.phone)
      openPath(ROUTES.LOGIN_FORM, {replace: true});
  }, [isLoading, isSignedIn, login, navigation, needsAddress, openPath]);
}

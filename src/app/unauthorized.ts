import {useEffect, useRef} from 'react';
import {setUnauthorizedHandler} from '@/core/request/session';
import {shouldSuppressUnauthorizedRedirect} from '@/core/session/loadGuards';
import {useAuthContext} from '@/core/session/AuthProvider';
import {showToast} from '@/core/toast';

const OWN_WORD_MS = 1500;

/**
 * Ends the session in the whole app once the backend refuses it, and says why.
 * Whatever needs a session then leaves by itself.
 */
export function useUnauthorizedHandler(): void {
  const isSignedIn = useAuthContext(auth => auth.isAuthenticated);
  const clearSession = useAuthContext(auth => auth.clearAuthData);
  // Many requests may be refused at once; the first one ends the session for all.
  const mayEnd = useRef(false);

  useEffect(() => {
    mayEnd.current = isSignedIn;
  }, [isSignedIn]);

  useEffect(() => {
    setUnauthorizedHandler(async why => {
      if (shouldSuppressUnauthorizedRedirect()) {
        console.warn('[navigation] Suppressed unauthorized redirect during auth hydration');
        return;
      }
      if (!mayEnd.current) return;
      mayEnd.current = false;
      const tellWhy = () => showToast(why, 'error');
      tellWhy();
      await clearSession();
      // Only the newest toast shows. What the user asked for fails now with a word of its own;
      // once that has been read, the reason for the sign-in screen comes back.
      setTimeout(tellWhy, OWN_WORD_MS);
    });
  }, [clearSession]);
}

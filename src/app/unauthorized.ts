import {useEffect, useRef} from 'react';
import {setUnauthorizedHandler} from '@/core/request/session';
import {shouldSuppressUnauthorizedRedirect} from '@/core/session/loadGuards';
import {useAuthContext} from '@/core/session/AuthProvider';
import {showToast} from '@/core/toast';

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
    setUnauthorizedHandler(async () => {
      if (shouldSuppressUnauthorizedRedirect()) {
        console.warn('[navigation] Suppressed unauthorized redirect during auth hydration');
        return;
      }
      if (!mayEnd.current) return;
      mayEnd.current = false;
      await clearSession();
      // Only the newest toast shows. The refused calls' own ones tell less and come at once after this.
      setTimeout(() => showToast('登录状态异常，请重新登录。', 'error'));
    });
  }, [clearSession]);
}

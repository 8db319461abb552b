import {useEffect} from 'react';
import {SESSION_EXPIRED_TEXT} from '@/core/request/failureText';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {showToast} from '@/core/toast';

/** Tells whoever comes back after a long time why he has to sign in, though he never signed out. */
export function useExpiryNotice(): void {
  useEffect(() => {
    getGlobalAuthTokenStorage()
      .clearExpiredSession()
      .then(hasExpired => hasExpired && showToast(SESSION_EXPIRED_TEXT))
      .catch(failure => console.error('Failed to clear the expired session:', failure));
  }, []);
}

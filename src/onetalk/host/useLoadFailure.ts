import {useCallback, useEffect, useState} from 'react';
import {AppState} from 'react-native';
import {onOneTalkEvent} from '../eventHub';
import {offerPageRenewal} from '../registry';

export interface LoadState {
  /** Why the page did not load; the host then has no web view. */
  error: string | undefined;
  onError(error: string): void;
  /** Replaces the host by one that starts from nothing. */
  renew(): void;
}

/** A host that could not load is replaced when the user next asks for the page or its list, or comes back to the app. */
export function useLoadFailure(): LoadState & {hostKey: number} {
  const [hostKey, setHostKey] = useState(0);
  const [error, setError] = useState<string>();
  const renew = useCallback(() => {
    setError(undefined);
    setHostKey(key => key + 1);
  }, []);

  useEffect(() => {
    if (error === undefined) return;
    const stopHearing = onOneTalkEvent('OneTalkShowWebView', renew);
    const withdrawOffer = offerPageRenewal(renew);
    const foreground = AppState.addEventListener('change', state => {
      if (state === 'active') renew();
    });
    return () => {
      stopHearing();
      withdrawOffer();
      foreground.remove();
    };
  }, [error, renew]);

  return {hostKey, error, onError: setError, renew};
}

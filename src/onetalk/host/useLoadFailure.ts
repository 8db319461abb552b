import {useCallback, useEffect, useState} from 'react';
import {useRetryByItself} from '@/ui/states/useRetryByItself';
import {onOneTalkEvent} from '../eventHub';
import {offerPageRenewal} from '../registry';

export interface LoadState {
  /** Why the page did not load; there is no web view then. */
  error: string | undefined;
  onError(error: string): void;
  /** Loads the page in a new web view. */
  renew(): void;
}

/**
 * A page that could not load is loaded again as soon as the network is back, and whenever somebody needs it. `onLost` is
 * told that the present one has gone.
 */
export function useLoadFailure(onLost: () => void): LoadState & {viewKey: number} {
  const [viewKey, setViewKey] = useState(0);
  const [error, setError] = useState<string>();
  const renew = useCallback(() => {
    onLost();
    setError(undefined);
    setViewKey(key => key + 1);
  }, [onLost]);
  const onError = useCallback(
    (text: string) => {
      onLost();
      setError(text);
    },
    [onLost],
  );
  useRetryByItself(error !== undefined, renew);

  useEffect(() => {
    if (error === undefined) return;
    const stopHearing = onOneTalkEvent('OneTalkShowWebView', renew);
    const withdrawOffer = offerPageRenewal(renew);
    return () => {
      stopHearing();
      withdrawOffer();
    };
  }, [error, renew]);

  return {viewKey, error, onError, renew};
}

import {useEffect} from 'react';

const RETRY_MS = 5000;

/** For a part that nobody sees, so that nobody would press a button for it. */
export function RetryUnseen({onRetry}: {onRetry: () => void}) {
  useEffect(() => {
    const timer = setTimeout(onRetry, RETRY_MS);
    return () => clearTimeout(timer);
  }, [onRetry]);
  return null;
}

import {useEffect, useRef, useState} from 'react';
import type {ToastShowParams} from 'react-native-toast-message';
import {openToastHost, passToast} from '@/core/toast';
import {lazyComponent} from '../lazyComponent';
import {RetryUnseen} from '../states/RetryUnseen';

const Toasts = lazyComponent(async () => (await import('./Toasts')).Toasts, {
  Waiting: () => null,
  Failure: RetryUnseen,
});

/** Fetches what draws the toasts before the first one is needed: that may have to tell that there is no network. */
export const preloadToasts = Toasts.preload;

/** Most layers never get a toast, and many a visitor never sees one: what draws them comes with the first. */
export function ToastHost() {
  const [first, setFirst] = useState<ToastShowParams>();
  // "Saved" usually comes as its dialog closes. What does not show by then is left to the layer beneath.
  const waiting = useRef<ToastShowParams>(undefined);
  useEffect(() => {
    const close = openToastHost(toast => {
      waiting.current = toast;
      setFirst(toast);
    });
    return () => {
      close();
      if (waiting.current) passToast(waiting.current);
    };
  }, []);
  const noteShown = () => {
    waiting.current = undefined;
  };
  return first && <Toasts first={first} onFirstShown={noteShown} />;
}

import {AppState} from 'react-native';

/** Tells when the app may be about to end: it is the last moment that is sure to come. */
export function onLeavingApp(listener: () => void): () => void {
  const subscription = AppState.addEventListener('change', state => {
    if (state !== 'active') listener();
  });
  return () => subscription.remove();
}

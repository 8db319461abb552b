import {AppState} from 'react-native';

/**
 * Tells each time that the user turns to this app again, and how long it was out of his sight:
 * a phone's app, a browser's tab and the desktop's window alike.
 */
export function onReturnToFront(listener: (awayMs: number) => void): () => void {
  let leftAt: number | undefined;
  const subscription = AppState.addEventListener('change', state => {
    // "inactive" is a look at the notifications: the app is still in sight.
    if (state === 'background') leftAt ??= Date.now();
    if (state !== 'active' || leftAt === undefined) return;
    const awayMs = Date.now() - leftAt;
    leftAt = undefined;
    listener(awayMs);
  });
  return () => subscription.remove();
}

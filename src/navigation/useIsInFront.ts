import {useCallback, useContext, useSyncExternalStore} from 'react';
import {NavigationContext} from './navigatorContexts';

/** Whether the user sees this screen. It stays mounted under others and in other tabs. */
export function useIsInFront(): boolean {
  // Absent where the screens are not those of a navigator.
  const navigation = useContext(NavigationContext);
  const subscribe = useCallback(
    (listener: () => void) => {
      const stops = [navigation?.addListener('focus', listener), navigation?.addListener('blur', listener)];
      return () => stops.forEach(stop => stop?.());
    },
    [navigation],
  );
  return useSyncExternalStore(subscribe, () => navigation?.isFocused() ?? true);
}

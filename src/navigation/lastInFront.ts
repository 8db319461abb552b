import {useCallback, useContext, useEffect, useState} from 'react';
import {NavigationContext} from './navigatorContexts';

/**
 * For a thing that stands in several tabs at once, of which only one may act on an event. The hook that this
 * makes gives a function that tells whether the caller's screen was the last of them in front of the user.
 */
export function createLastInFront(): () => () => boolean {
  // The one last in front stands last.
  let users: readonly object[] = [];

  return function useLastInFront() {
    const [self] = useState(() => ({}));
    // Absent where the screens are not those of a navigator.
    const navigation = useContext(NavigationContext);

    useEffect(() => {
      const others = () => users.filter(other => other !== self);
      users = navigation?.isFocused() === false ? [self, ...users] : [...users, self];
      const stop = navigation?.addListener('focus', () => (users = [...others(), self]));
      return () => {
        stop?.();
        users = others();
      };
    }, [navigation, self]);

    return useCallback(() => users.at(-1) === self, [self]);
  };
}

import {NavigationContext} from '@react-navigation/native';
import {useCallback, useContext, useEffect, useState} from 'react';

// Chats can be open in several tabs, each with a composer. The one last in front stands last.
let composers: readonly object[] = [];

/** Gives a function that tells whether this composer's screen was the last in front of the user. */
export function useFrontComposer(): () => boolean {
  const [self] = useState(() => ({}));
  // Absent where the screens are not those of a navigator.
  const navigation = useContext(NavigationContext);

  useEffect(() => {
    const bringToFront = () => {
      composers = [...composers.filter(other => other !== self), self];
    };
    bringToFront();
    const stop = navigation?.addListener('focus', bringToFront);
    return () => {
      stop?.();
      composers = composers.filter(other => other !== self);
    };
  }, [navigation, self]);

  return useCallback(() => composers.at(-1) === self, [self]);
}

import {useContext, useEffect} from 'react';
import {NavigationContext} from './navigatorContexts';

/**
 * Starts something whenever the user comes to see this screen, and ends it by the returned function when he leaves.
 * Unlike `useIsInFront` it draws nothing anew: a list would be, just when another screen is to open over it.
 */
export function useWhileInFront(start: () => (() => void) | undefined): void {
  // Absent where the screens are not those of a navigator.
  const navigation = useContext(NavigationContext);
  useEffect(() => {
    let end: (() => void) | undefined;
    const leave = () => {
      end?.();
      end = undefined;
    };
    const enter = () => (end ??= start());
    if (navigation?.isFocused() ?? true) enter();
    const stops = [navigation?.addListener('focus', enter), navigation?.addListener('blur', leave)];
    return () => {
      stops.forEach(stop => stop?.());
      leave();
    };
  }, [navigation, start]);
}

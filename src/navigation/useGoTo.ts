import {useCallback, useContext} from 'react';
import type {Destination} from './destinations';
import {toMobileNavigation, type MobileNavigation} from './navigate';
import {NavigationContainerRefContext, NavigationContext} from './navigatorContexts';
import {useSimpleNavigation} from './simpleNavigation';

/**
 * Moves by the handle that the caller was given, else by the navigator around it, else by path.
 * The function keeps its identity, so rows can be memoised over it.
 */
export function useGoTo(given?: MobileNavigation | null): (destination: Destination) => void {
  const container = useContext(NavigationContainerRefContext);
  const around = useContext(NavigationContext) ?? container;
  const openPath = useSimpleNavigation(router => router.navigate);

  return useCallback(
    ({screen, tab, path}) => {
      const navigation = given ?? (around && toMobileNavigation(around));
      if (!navigation) openPath(path);
      else if (tab) navigation.navigate(tab, {screen});
      else navigation.navigate(screen);
    },
    [given, around, openPath],
  );
}

import {useCallback} from 'react';
import type {MobileNavigation} from './navigate';
import {useSimpleNavigation} from './simpleNavigation';

/** Leaves a screen. One that was opened by its address has nothing behind it, and goes to the given path. */
export function useGoBack(navigation?: MobileNavigation | null): (fallbackPath: string) => void {
  const canGoBack = useSimpleNavigation(router => router.canGoBack);
  const goBack = useSimpleNavigation(router => router.goBack);
  const openPath = useSimpleNavigation(router => router.navigate);

  return useCallback(
    fallbackPath => {
      if (navigation) navigation.goBack();
      else if (canGoBack()) goBack();
      // In place of the page: the browser's own back would lead into it again.
      else openPath(fallbackPath, {replace: true});
    },
    [navigation, canGoBack, goBack, openPath],
  );
}

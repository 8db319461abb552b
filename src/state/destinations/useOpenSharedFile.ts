import {useCallback} from 'react';
import {NAVIGATION_ROUTES} from '@/core/constants';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';

/**
 * The visitor of a shared chat has no list of files, but what its messages link is public with them.
 * The function opens that public page, and tells whether it was called from a shared chat at all.
 */
export function useOpenSharedFile(): (fileKey: string) => boolean {
  const openPath = useSimpleNavigation(router => router.navigate);
  const isCurrentRoute = useSimpleNavigation(router => router.isCurrentRoute);

  return useCallback(
    fileKey => {
      if (!isCurrentRoute(NAVIGATION_ROUTES.SHARING)) return false;
      openPath(`${NAVIGATION_ROUTES.SHARING_FILE}?sharing_file_key=${encodeURIComponent(fileKey)}`);
      return true;
    },
    [isCurrentRoute, openPath],
  );
}

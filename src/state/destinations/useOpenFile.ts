import {useCallback} from 'react';
import {DESTINATIONS} from '@/navigation/destinations';
import type {MobileNavigation} from '@/navigation/navigate';
import {useGoTo} from '@/navigation/useGoTo';
import {useNavigationContext} from '@/state/workspace/NavigationContext';
import type {FileItem} from '@/state/workspace/types';
import {useIsCompact} from '@/ui/useIsCompact';

/** Shows a generated file on its own page. */
export function useOpenFile(navigation?: MobileNavigation | null): (file: FileItem) => void {
  const goTo = useGoTo(navigation);
  const isCompact = useIsCompact();
  // Where the list and the file share one screen, the view has to change too.
  const selectFile = useNavigationContext(workspace =>
    isCompact ? workspace.handleMobileFileSelect : workspace.onFileSelect,
  );

  return useCallback(
    file => {
      selectFile(file);
      goTo(DESTINATIONS.file);
    },
    [goTo, selectFile],
  );
}

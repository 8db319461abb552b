import {useCallback} from 'react';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {DESTINATIONS} from '@/navigation/destinations';
import type {MobileNavigation} from '@/navigation/navigate';
import {useGoTo} from '@/navigation/useGoTo';
import {CHAT_DETAIL_VIEW} from '@/state/workspace/mobileViews';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useIsCompact} from '@/ui/useIsCompact';
import {isWebAndDesktop} from '@/core/platform';

/** Shows the selected chat. */
export function useOpenChat(navigation?: MobileNavigation | null): () => void {
  const goTo = useGoTo(navigation);
  // In a narrow browser the list and the chat share one path.
  const sharesPath = useIsCompact() && isWebAndDesktop();
  const setMobileNavState = useNavigationContext(workspace => workspace.setMobileNavState);

  return useCallback(() => {
    if (sharesPath) setMobileNavState(CHAT_DETAIL_VIEW);
    goTo(DESTINATIONS.chat);
    emitCrossPlatformEvent('chat:wanted', {});
  }, [goTo, sharesPath, setMobileNavState]);
}

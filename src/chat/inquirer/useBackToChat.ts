import type {MobileNavigation} from '@/navigation/navigate';
import {useStepBack} from '@/navigation/place/useStepBack';
import {CHAT_DETAIL_VIEW} from '@/state/workspace/mobileViews';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

export interface ChatMenuProps {
  /** The menu lies over the chat of the inquiry page, which shows it by a flag of its own. */
  inAliChat?: boolean;
  setMenuOpen?: (isOpen: boolean) => void;
  navigation?: MobileNavigation;
}

/** Leaves a menu for the chat beneath it. */
export function useBackToChat({inAliChat = false, setMenuOpen, navigation}: ChatMenuProps): () => void {
  const setMobileNavState = useNavigationContext(workspace => workspace.setMobileNavState);
  const stepBack = useStepBack();
  return () => {
    navigation?.goBack();
    if (inAliChat) setMenuOpen?.(false);
    else stepBack(() => setMobileNavState(CHAT_DETAIL_VIEW));
  };
}

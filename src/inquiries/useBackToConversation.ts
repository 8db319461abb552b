import type {MobileNavigation} from '@/navigation/navigate';
import {useStepBack} from '@/navigation/place/useStepBack';
import {CONVERSATION_VIEW} from '@/state/workspace/mobileViews';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/** Leaves a screen that lies over the conversation. Without a navigator the view state alone does it. */
export function useBackToConversation(navigation: MobileNavigation | undefined): () => void {
  const setMobileNavState = useNavigationContext(workspace => workspace.setMobileNavState);
  const stepBack = useStepBack();
  return () => {
    navigation?.goBack();
    stepBack(() => setMobileNavState(CONVERSATION_VIEW));
  };
}

import type {MobileNavigation} from '@/navigation/navigate';
import {useStepBack} from '@/navigation/place/useStepBack';
import {LIST_VIEW} from '@/state/workspace/mobileViews';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/** From a narrow screen's chat to the list that lies under it. */
export function useBackToList(navigation?: MobileNavigation | null): () => void {
  const setMobileNavState = useNavigationContext(workspace => workspace.setMobileNavState);
  const stepBack = useStepBack();
  return () => {
    navigation?.goBack();
    stepBack(() => setMobileNavState(LIST_VIEW));
  };
}

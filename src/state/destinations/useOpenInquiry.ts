import {useCallback} from 'react';
import {DESTINATIONS} from '@/navigation/destinations';
import type {MobileTabName} from '@/navigation/mobileRoutes';
import type {MobileNavigation} from '@/navigation/navigate';
import {useGoTo} from '@/navigation/useGoTo';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/** Shows the conversation with a buyer. Gives false, after a toast, when the inbox does not list it. */
export function useOpenInquiry(
  navigation?: MobileNavigation | null,
): (aliInquirerId: string, tab?: MobileTabName) => boolean {
  const goTo = useGoTo(navigation);
  const handleBackToAli = useNavigationContext(workspace => workspace.handleBackToAli);

  return useCallback(
    (aliInquirerId, tab) => {
      const isListed = handleBackToAli(aliInquirerId);
      if (isListed) goTo({...DESTINATIONS.inquiry, tab});
      return isListed;
    },
    [goTo, handleBackToAli],
  );
}

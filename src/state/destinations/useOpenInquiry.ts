import {useCallback, useEffect, useRef} from 'react';
import {DESTINATIONS} from '@/navigation/destinations';
import type {MobileTabName} from '@/navigation/mobileRoutes';
import type {MobileNavigation} from '@/navigation/navigate';
import {useGoTo} from '@/navigation/useGoTo';
import {useIsInFront} from '@/navigation/useIsInFront';
import {getOneTalkLoginState} from '@/onetalk/loginState';
import {useWorkspaceStore} from '@/state/workspace/NavigationProvider';

/** Shows the conversation with a buyer, or a toast when the inbox does not list it. */
export function useOpenInquiry(
  navigation?: MobileNavigation | null,
): (aliInquirerId: string, tab?: MobileTabName) => void {
  const goTo = useGoTo(navigation);
  const store = useWorkspaceStore();
  const isInFront = useIsInFront();
  // Of the presses that wait for the list only the last counts, and none once the user has gone on.
  const press = useRef(0);
  useEffect(() => () => void (press.current += 1), [isInFront]);

  return useCallback(
    async (aliInquirerId, tab) => {
      const own = ++press.current;
      const {aliInquirers, refreshAliInquirerList, handleBackToAli} = store.getState();
      const isListed = aliInquirers.some(row => row.ali_inquirer_id === String(aliInquirerId));
      // Only the inbox's own screens keep the list, and the user may not have opened one yet.
      if (!isListed && getOneTalkLoginState().isLoggedIn)
        await refreshAliInquirerList().catch(() => undefined);
      if (own === press.current && handleBackToAli(aliInquirerId)) goTo({...DESTINATIONS.inquiry, tab});
    },
    [goTo, store],
  );
}

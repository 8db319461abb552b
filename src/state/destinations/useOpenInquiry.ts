import {DESTINATIONS} from '@/navigation/destinations';
import type {MobileTabName} from '@/navigation/mobileRoutes';
import type {MobileNavigation} from '@/navigation/navigate';
import {useGoTo} from '@/navigation/useGoTo';
import {useLatestWish} from '@/navigation/useLatestWish';
import {getOneTalkLoginState} from '@/onetalk/loginState';
import {findListed} from '@/state/workspace/inquiries/findListed';
import {useWorkspaceStore} from '@/state/workspace/NavigationContext';
import {useOneAtATime} from '@/ui/useOneAtATime';

type OpenInquiry = (aliInquirerId: string, tab?: MobileTabName) => void;

/** Shows the conversation with a buyer, or a toast when the inbox has none. One far down the list takes seconds. */
export function useOpenInquiry(
  navigation?: MobileNavigation | null,
): [isSeeking: boolean, open: OpenInquiry] {
  const goTo = useGoTo(navigation);
  const store = useWorkspaceStore();
  const noteWish = useLatestWish();
  const [isSeeking, run] = useOneAtATime();

  async function open(aliInquirerId: string, tab?: MobileTabName) {
    const isWished = noteWish();
    const {aliInquirers, seekAliInquirer, handleBackToAli} = store.getState();
    if (!findListed(aliInquirers, aliInquirerId) && !getOneTalkLoginState().isSignedOut) {
      await seekAliInquirer(aliInquirerId, isWished);
    }
    if (isWished() && handleBackToAli(aliInquirerId)) goTo({...DESTINATIONS.inquiry, tab});
  }
  return [isSeeking, (aliInquirerId, tab) => void run(() => open(aliInquirerId, tab))];
}

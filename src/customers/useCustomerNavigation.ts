import {useChatContext} from '@/state/chat/ChatProvider';
import {ROUTES} from '@/core/constants';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {MOBILE_NAVIGATOR, MOBILE_ROUTES} from '@/navigation/mobileRoutes';
import type {MobileNavigation} from '@/navigation/navigate';
import type {ChatComposerRequest} from '@/state/customers/types';

const {CUSTOMER} = MOBILE_ROUTES;

/** Ways out of the customer book: by the phone's stacks, or by path where there are none. */
export function useCustomerNavigation(mobileNavigation: MobileNavigation | null | undefined) {
  const router = useSimpleNavigation();
  const enqueueComposerIntent = useChatContext(chat => chat.enqueueComposerIntent);

  return {
    openCompany() {
      if (mobileNavigation) mobileNavigation.navigate(CUSTOMER.COMPANY_DETAIL);
      else router.navigate(ROUTES.CUSTOMER_COMPANY_DETAIL);
    },
    openCompanyInChat() {
      if (mobileNavigation) mobileNavigation.navigate(CUSTOMER.COMPANY_DETAIL_IN_CHAT);
      else router.navigate(ROUTES.CUSTOMER_COMPANY_DETAIL_IN_CHAT);
    },
    openTagManagement() {
      if (mobileNavigation) mobileNavigation.navigate(CUSTOMER.TAG_MANAGE);
      else router.navigate(ROUTES.CUSTOMER_TAG_MANAGE_MODAL);
    },

    /** Opens the chat screen, which takes the companies and the text into its composer and sends nothing. */
    openChat({presetMessage, ...request}: ChatComposerRequest) {
      enqueueComposerIntent({...request, presetChatInput: presetMessage});
      // By the tab's name: another tab may have a chat screen of its own.
      if (mobileNavigation)
        mobileNavigation.navigate(MOBILE_NAVIGATOR.CHAT, {screen: MOBILE_ROUTES.CHAT.DETAIL});
      else router.navigate(ROUTES.CHAT);
    },

    leave(fallbackPath: string) {
      if (mobileNavigation) mobileNavigation.goBack();
      else if (router.canGoBack()) router.goBack();
      else router.navigate(fallbackPath);
    },
  };
}

import {useMemo} from 'react';
import {DESTINATIONS} from '@/navigation/destinations';
import type {MobileNavigation} from '@/navigation/navigate';
import {useGoBack} from '@/navigation/useGoBack';
import {useGoTo} from '@/navigation/useGoTo';
import {useChatContext} from '@/state/chat/ChatProvider';
import type {ChatComposerRequest} from '@/state/customers/types';
import {useOpenChat} from '@/state/destinations/useOpenChat';
import {useCustomerNativeStackBridge} from './CustomerNativeStackBridge';

/** Ways out of the customer book: by the phone's stacks, or by path where there are none. */
export function useCustomerNavigation(mobileNavigation: MobileNavigation | null | undefined) {
  const bridge = useCustomerNativeStackBridge();
  const goTo = useGoTo(mobileNavigation);
  const goBack = useGoBack(mobileNavigation);
  const showChat = useOpenChat(mobileNavigation);
  const enqueueComposerIntent = useChatContext(chat => chat.enqueueComposerIntent);

  return useMemo(
    () => ({
      openCompany: bridge?.openCompanyDetail ?? (() => goTo(DESTINATIONS.company)),
      openCompanyInChat: () => goTo(DESTINATIONS.companyInChat),
      openTagManagement: bridge?.openTagManage ?? (() => goTo(DESTINATIONS.tagManagement)),

      /** Opens the chat screen, which takes the companies and the text into its composer and sends nothing. */
      openChat({presetMessage, ...request}: ChatComposerRequest) {
        enqueueComposerIntent({...request, presetChatInput: presetMessage});
        showChat();
      },

      leave: goBack,
    }),
    [bridge, goTo, goBack, showChat, enqueueComposerIntent],
  );
}

import {useCallback} from 'react';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {DESTINATIONS} from '@/navigation/destinations';
import type {MobileNavigation} from '@/navigation/navigate';
import {useGoTo} from '@/navigation/useGoTo';
import {useCustomerContext} from '@/state/customers/CustomerContext';
import type {SelectedChatCard} from '@/state/customers/types';
import {useIsCompact} from '@/ui/useIsCompact';

/** Shows the companies that an answer has found: above the chat, or beside it where there is room. */
export function useOpenProspectList(navigation?: MobileNavigation | null): (list: SelectedChatCard) => void {
  const goTo = useGoTo(navigation);
  const isCompact = useIsCompact();
  const setSelectedChatCard = useCustomerContext(customers => customers.setSelectedChatCard);

  return useCallback(
    list => {
      if (isCompact) {
        setSelectedChatCard(list);
        goTo(DESTINATIONS.prospectList);
      } else {
        const {chatId, chatCardId, name} = list;
        emitCrossPlatformEvent('chat:chatCardSidebarOpen', {
          chatId,
          chatCardId,
          chatCardName: name,
          isAsked: true,
        });
      }
    },
    [goTo, isCompact, setSelectedChatCard],
  );
}

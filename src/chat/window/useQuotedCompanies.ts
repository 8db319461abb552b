import {useCrossPlatformEvent} from '@/core/eventBus';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import type {MobileNavigation} from '@/navigation/navigate';
import {useIsInFront} from '@/navigation/useIsInFront';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import {DESTINATIONS} from '@/navigation/destinations';
import {useGoTo} from '@/navigation/useGoTo';

/** Opens the page of a company whose quote is pressed, as the assistant's analysis of this chat sees it. */
export function useQuotedCompanies(
  chatId: number,
  navigation: MobileNavigation | null,
  isActive: boolean,
): void {
  const goTo = useGoTo(navigation);
  const isInFront = useIsInFront();
  const selectCompany = useCustomerContext(customers => customers.openCompanyDetailFromChat);
  useCrossPlatformEvent('chat:companyBasicDetailOpen', ({companyId}) => {
    const id = Number(companyId);
    if (!isActive || !isInFront || !Number.isFinite(id)) return;
    selectCompany(id, isCreatedChat(chatId) ? chatId : null);
    goTo(DESTINATIONS.companyInChat);
  });
}

import {useCallback} from 'react';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {DESTINATIONS} from '@/navigation/destinations';
import type {MobileNavigation} from '@/navigation/navigate';
import {useGoTo} from '@/navigation/useGoTo';
import {useCustomerContext} from '@/state/customers/CustomerContext';
import {useIsCompact} from '@/ui/useIsCompact';

interface CompanyOfChat {
  companyId: number;
  chatId: number;
  title?: string;
}

/** Shows a company as one chat has analysed it: above the chat, or beside it where there is room. */
export function useOpenCompany(navigation?: MobileNavigation | null): (company: CompanyOfChat) => void {
  const goTo = useGoTo(navigation);
  const isCompact = useIsCompact();
  const openCompanyDetailFromChat = useCustomerContext(customers => customers.openCompanyDetailFromChat);

  return useCallback(
    ({companyId, chatId, title}) => {
      if (isCompact) {
        openCompanyDetailFromChat(companyId, chatId);
        goTo(DESTINATIONS.companyInChat);
      } else emitCrossPlatformEvent('chat:companyBasicDetailOpen', {companyId, ...(title && {title})});
    },
    [goTo, isCompact, openCompanyDetailFromChat],
  );
}

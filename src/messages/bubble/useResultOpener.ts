import {useMemo} from 'react';
import type {ChatCard, CompanyBasicSummary, MessageId, ReportAction} from '@/state/chat/types';
import {ROUTES} from '@/core/constants';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import {useResponsive} from '@/ui/responsive';
import {MOBILE_ROUTES} from '@/navigation/mobileRoutes';
import type {ChatMessageBubbleProps} from './props';

const {CHAT_CARD_LIST, COMPANY_DETAIL_IN_CHAT} = MOBILE_ROUTES.CUSTOMER;

type Company = Pick<CompanyBasicSummary, 'id' | 'display_name' | 'title'>;

/**
 * Opens what an answer has brought: on phones as a screen above the chat, on wide screens beside it.
 * The functions stay the same while the answer grows.
 */
export function useResultOpener({
  messageId: mid,
  chatId,
  mobileNavigation,
}: {
  messageId: MessageId;
  chatId: number;
  mobileNavigation: ChatMessageBubbleProps['mobileNavigation'];
}) {
  const {isMobile, isMobileWeb} = useResponsive();
  const {navigate: openPath} = useSimpleNavigation();
  const setSelectedChatCard = useCustomerContext(customers => customers.setSelectedChatCard);
  const openCompanyDetailFromChat = useCustomerContext(customers => customers.openCompanyDetailFromChat);

  return useMemo(() => {
    const isNarrow = isMobile || isMobileWeb;
    return {
      openReport({key, name}: Pick<ReportAction, 'key' | 'name'>) {
        // Both names are there even without a value: an event that lacks them is the stream's own,
        // which must not open again what the user has closed.
        emitCrossPlatformEvent('chat:reportPreviewOpen', {
          chatId,
          mid,
          reportKey: key || undefined,
          reportName: name || undefined,
        });
      },
      openChatCard({id, title}: ChatCard) {
        if (!isNarrow) {
          emitCrossPlatformEvent('chat:chatCardSidebarOpen', {chatId, chatCardId: id, chatCardName: title});
          return;
        }
        setSelectedChatCard({chatCardId: id, chatId, name: title});
        if (isMobileWeb) openPath(ROUTES.CUSTOMER_CHAT_CARD);
        else mobileNavigation?.navigate(CHAT_CARD_LIST);
      },
      openCompany({id, display_name, title}: Company) {
        const name = display_name || title;
        if (!isNarrow) {
          emitCrossPlatformEvent('chat:companyBasicDetailOpen', {companyId: id, ...(name && {title: name})});
          return;
        }
        openCompanyDetailFromChat(id, chatId);
        if (isMobileWeb) openPath(ROUTES.CUSTOMER_COMPANY_DETAIL_IN_CHAT);
        else mobileNavigation?.navigate(COMPANY_DETAIL_IN_CHAT);
      },
    };
  }, [
    mid,
    chatId,
    isMobile,
    isMobileWeb,
    openPath,
    mobileNavigation,
    setSelectedChatCard,
    openCompanyDetailFromChat,
  ]);
}

export type ResultOpener = ReturnType<typeof useResultOpener>;

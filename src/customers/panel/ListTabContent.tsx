import {memo} from 'react';
import {buildCompanyBasicQuote} from '@/state/chat/composerQuotes';
import type {ChatComposerRequest, ProspectCompany} from '@/state/customers/types';
import {companyTab} from '@/state/chat/panel/panelTabs';
import {ChatCardScopedCompanyList} from '../cards/ChatCardScopedCompanyList';
import {useBatchMode} from '../cards/useBatchMode';
import type {TabHost} from './tabHost';

/** A prospect list beside its chat, which takes every question about it. */
export const ListTabContent = memo(function ListTabContent({
  chatCardId,
  listName,
  isSending,
  chatId,
  onOpenTab,
  onOpenChatComposer,
}: TabHost & {chatCardId: number; listName: string; isSending: boolean | undefined}) {
  const ask = (request: ChatComposerRequest) =>
    onOpenChatComposer({...request, targetConversationId: chatId, forceNewChat: false});
  const quote = (companies: ProspectCompany[], isSelection = true) =>
    ask({quotes: companies.map(buildCompanyBasicQuote), isSelection});
  const batch = useBatchMode();
  return (
    <ChatCardScopedCompanyList
      {...batch}
      chatCardId={chatCardId}
      listName={listName}
      isSending={isSending}
      onOpenDetail={company => onOpenTab(companyTab(company))}
      onOpenChatComposer={ask}
      onQuoteFollowUp={company => quote([company], false)}
      onBatchQuoteFollowUp={quote}
    />
  );
});

import {memo} from 'react';
import type {ChatComposerRequest} from '@/state/customers/types';
import {companyTab} from '@/state/panel/panelTabs';
import {ChatCardScopedCompanyList} from '../cards/ChatCardScopedCompanyList';
import type {TabHost} from './tabHost';

/** A prospect list beside its chat, which takes every question about it. */
export const ListTabContent = memo(function ListTabContent({
  chatCardId,
  chatId,
  onOpenTab,
  onOpenChatComposer,
}: TabHost & {chatCardId: number}) {
  const ask = (request: ChatComposerRequest) =>
    onOpenChatComposer({...request, targetConversationId: chatId, forceNewChat: false});
  return (
    <ChatCardScopedCompanyList
      chatCardId={chatCardId}
      onOpenDetail={company => onOpenTab(companyTab(company))}
      onOpenChatComposer={ask}
    />
  );
});

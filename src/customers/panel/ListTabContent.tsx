import {memo} from 'react';
import type {ComposerIntent} from '@/state/chat/types';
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
  const ask = (request: ComposerIntent) =>
    onOpenChatComposer({...request, targetConversationId: chatId, forceNewChat: false});
  return (
    <ChatCardScopedCompanyList
      chatCardId={chatCardId}
      onOpenDetail={company => onOpenTab(companyTab(company))}
      onOpenChatComposer={ask}
    />
  );
});

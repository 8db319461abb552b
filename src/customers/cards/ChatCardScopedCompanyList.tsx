import {use, useCallback, useEffect, useMemo} from 'react';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {useChatContext} from '@/state/chat/ChatProvider';
import {collectChatCardActions} from '@/state/chat/actions/messageActions';
import {addToComposer} from '@/state/chat/composerDrafts';
import {useChatSource} from '@/state/chat/messages/messageSource';
import {useHasOpenQuestion} from '@/state/chat/messages/useChatMessages';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import {SharingContext} from '@/state/sharing/SharingContext';
import {isChatClosed} from '@/state/workspace/chats/isForeignChat';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import {CompanyCardList, type CompanyCardListProps} from './CompanyCardList';

interface ChatCardScopedCompanyListProps extends Omit<
  CompanyCardListProps,
  'placeName' | 'companies' | 'phase' | 'onRetry' | 'onRequestMoreCustomers' | 'onCustomizeEmail'
> {
  chatCardId: number;
  /** Serves where the chat does not name the list. */
  listName: string;
  /** A question is on its way in the selected chat. */
  isSending?: boolean;
  /** False on a page of its own, which has no chat beside or beneath it and has to open one. */
  hasComposer?: boolean;
}

/** The companies of one prospect list, with a way to ask the assistant for more. */
export function ChatCardScopedCompanyList({
  chatCardId,
  listName,
  isSending = false,
  hasComposer = true,
  ...list
}: ChatCardScopedCompanyListProps) {
  const allCompanies = useCustomerContext(customers => customers.companies);
  const companies = useMemo(
    () => allCompanies.filter(company => company.chat_card_ids?.includes(chatCardId)),
    [allCompanies, chatCardId],
  );
  const phase = useCustomerContext(({chatCardPhases}) => chatCardPhases[chatCardId] ?? 'unread');
  const refreshCompanies = useCustomerContext(customers => customers.refreshCompanies);
  const reload = useCallback(
    () => refreshCompanies({chat_card_id: chatCardId}),
    [refreshCompanies, chatCardId],
  );
  useEffect(() => void reload(), [reload]);

  const chatId = useNavigationContext(workspace => workspace.selectedConversationId);
  const isClosed = useNavigationContext(isChatClosed);
  const getState = useChatContext(chat => chat.getSSEStreamState);
  // It has to be answered in the chat before anything else can be asked, and this list may cover that.
  const source = useChatSource(chatId);
  const hasOpenQuestion = useHasOpenQuestion(source);

  const workspace = useWorkspaceStore();
  const sharing = use(SharingContext);
  /** A favourite is being read in the chat's place, or messages are being picked. */
  function isComposerAside() {
    const {isFavoriteMode, chatFavoriteMode} = workspace.getState();
    return isFavoriteMode || chatFavoriteMode || sharing?.getState().chatSharingMode === true;
  }

  function requestMore() {
    // A chat may hold several lists, whose tabs can have one name in common.
    const {card} = collectChatCardActions(source.get()).find(one => one.card.id === chatCardId) ?? {};
    const wish = `帮我获取更多客户：${card?.title || listName}`;
    const isAnswering = Boolean(chatId) && chatId !== -1 && getState(chatId).isGenerating;
    // A question in the middle of an answer would be refused, so the user sends it when ready.
    const isBusy = isAnswering || isSending;
    if (!hasComposer || isComposerAside() || hasOpenQuestion)
      list.onOpenChatComposer?.({quotes: [], presetMessage: wish, sendsPreset: !isBusy});
    else if (isBusy) addToComposer(chatId, {text: wish});
    else emitCrossPlatformEvent('sendPrebuildPrompt', {prompt: wish});
  }

  return (
    <CompanyCardList
      {...list}
      placeName={`prospects ${chatCardId}`}
      companies={companies}
      phase={phase}
      onRetry={reload}
      onRequestMoreCustomers={isClosed ? undefined : requestMore}
    />
  );
}

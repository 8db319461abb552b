import {useEffect} from 'react';
import {ROUTES} from '@/core/constants';
import {buildCompanyBasicQuote} from '@/state/chat/composerQuotes';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import type {ChatComposerRequest, ProspectCompany, SelectedChatCard} from '@/state/customers/types';
import {companyTab} from '@/state/chat/panel/panelTabs';
import {isChatClosed} from '@/state/workspace/chats/isForeignChat';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useIsCompact} from '@/ui/useIsCompact';
import {ChatCardScopedCompanyList} from './cards/ChatCardScopedCompanyList';
import {CompanyCardList} from './cards/CompanyCardList';
import {useBatchMode} from './cards/useBatchMode';
import type {CustomerPageProps} from './CustomerPage';
import {CustomerPageShell} from './CustomerPageShell';
import {createOwnSelection} from './ownSelection';
import {NarrowListFrame} from './panel/NarrowListFrame';
import {WideListFrame} from './panel/WideListFrame';
import {useOpenTabsAgain} from './panel/useOpenTabsAgain';
import {useCustomerNavigation} from './useCustomerNavigation';

const useOwnChatCard = createOwnSelection<SelectedChatCard>();

/** The companies of one prospect list. Whoever opens the page selects the list in the store first. */
export function ChatCardPage({mobileNavigation}: CustomerPageProps) {
  const {openChat, openCompanyInChat, leave} = useCustomerNavigation(mobileNavigation);
  const companies = useCustomerContext(customers => customers.companies);
  const phase = useCustomerContext(customers => customers.companiesPhase);
  const refreshCompanies = useCustomerContext(customers => customers.refreshCompanies);
  const selected = useCustomerContext(customers => customers.selectedChatCard);
  const select = useCustomerContext(customers => customers.setSelectedChatCard);
  const selectCompany = useCustomerContext(customers => customers.openCompanyDetailFromChat);
  const chatCard = useOwnChatCard({selected, select, mobileNavigation});
  const name = chatCard?.name.trim() || '潜客列表';
  const batch = useBatchMode();
  const isCompact = useIsCompact();
  const panel = useOpenTabsAgain(`beside prospects ${chatCard?.chatCardId}`);

  // The address does not tell which list it was, so a reload leaves nothing to show.
  const isLost = !chatCard && !mobileNavigation;
  useEffect(() => {
    if (isLost) leave(ROUTES.CHAT);
  }, [isLost, leave]);

  const isClosed = useNavigationContext(isChatClosed);

  /** The companies were found in a chat, so questions about them belong there. In a colleague's none can be asked. */
  const askInChat = (request: ChatComposerRequest) =>
    openChat({
      ...request,
      targetConversationId: chatCard?.chatId ?? request.targetConversationId,
      forceNewChat: isClosed,
    });
  const quote = (chosen: ProspectCompany[], isSelection = true) =>
    askInChat({quotes: chosen.map(buildCompanyBasicQuote), isSelection});

  const handlers = {
    ...batch,
    onOpenDetail(company: ProspectCompany) {
      if (!isCompact) return panel.getState().openTab(companyTab(company));
      selectCompany(company.id, chatCard?.chatId ?? null);
      openCompanyInChat();
    },
    onOpenChatComposer: askInChat,
    onQuoteFollowUp: (company: ProspectCompany) => quote([company], false),
    onBatchQuoteFollowUp: quote,
  };

  const list = chatCard ? (
    <ChatCardScopedCompanyList
      {...handlers}
      chatCardId={chatCard.chatCardId}
      listName={name}
      hasComposer={Boolean(mobileNavigation)}
    />
  ) : (
    <CompanyCardList
      placeName="customers"
      {...handlers}
      companies={companies}
      phase={phase}
      onRetry={refreshCompanies}
    />
  );

  // A company's tab directs its questions to the chat that it shows.
  const beside = {store: panel, chatId: chatCard?.chatId, onOpenChatComposer: openChat};
  if (!isCompact) return <WideListFrame {...beside}>{list}</WideListFrame>;
  return (
    <NarrowListFrame {...beside}>
      <CustomerPageShell
        title={name}
        onBack={() => {
          select(null);
          leave(ROUTES.CHAT);
        }}
        selectionMode={batch.selectionMode}
        onEndBatch={() => batch.onSelectionModeChange(false)}
      >
        {list}
      </CustomerPageShell>
    </NarrowListFrame>
  );
}

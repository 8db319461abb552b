import type {PropsWithChildren} from 'react';
import {createStore} from 'zustand';
import {ChatContext} from '@/state/chat/ChatContext';
import type {ChatContextValue, ChatMessage, SSEStreamState} from '@/state/chat/types';
import {CreditContext} from '@/state/credits/CreditContext';
import type {CreditState} from '@/state/credits/creditStore';
import {CustomerContext} from '@/state/customers/CustomerContext';
import type {CustomerContextValue} from '@/state/customers/types';
import {SharingContext, type SharingContextValue} from '@/state/sharing/SharingContext';
import {createSharedChatMembers} from '@/state/sharing/sharedChat';
import {WorkspaceContext, type NavigationContext} from '@/state/workspace/NavigationContext';

const nothing = () => undefined;
const withoutStop = () => nothing;

/** Public pages offer nothing that would need the rest of a store. */
const storeOf = <State,>(whatPagesRead: Partial<State>) => createStore(() => whatPagesRead as State);

const workspace = storeOf<NavigationContext>({
  isAdmin: false,
  userInfo: null,
  isFavoriteMode: false,
  chatFavoriteMode: false,
  selectedMessages: [],
  selectedConversation: null,
  files: [],
  setIsFavoriteMode: nothing,
  findFile: () => Promise.resolve(undefined),
});

const NO_MESSAGES: ChatMessage[] = [];
const NO_STREAM: SSEStreamState = {isGenerating: false, currentMid: null};

const chats = storeOf<ChatContextValue>({
  composerIntentVersion: 0,
  getMessagesFromMemory: () => NO_MESSAGES,
  subscribe: withoutStop,
  subscribeSSEState: withoutStop,
  getSSEStreamState: () => NO_STREAM,
  setReportPreviewVisable: nothing,
  setReportPreviewMid: nothing,
});

const customers = storeOf<CustomerContextValue>({
  companies: [],
  companiesPhase: 'unread',
  chatCardPhases: {},
  refreshCompanies: () => Promise.resolve([]),
  refreshSpecificCompany: () => Promise.resolve(null),
});
const credits = storeOf<CreditState>({});
const sharing = storeOf<SharingContextValue>({chatSharingMode: false});
sharing.setState(createSharedChatMembers(sharing.setState));

/**
 * The stores of somebody who has no chats, files or customers, for what draws a user's messages and texts on public
 * pages too. The real ones are most of the app.
 */
export const VisitorStores = ({children}: PropsWithChildren) => (
  <ChatContext.Provider value={chats}>
    <CreditContext.Provider value={credits}>
      <WorkspaceContext.Provider value={workspace}>
        <CustomerContext.Provider value={customers}>
          <SharingContext.Provider value={sharing}>{children}</SharingContext.Provider>
        </CustomerContext.Provider>
      </WorkspaceContext.Provider>
    </CreditContext.Provider>
  </ChatContext.Provider>
);

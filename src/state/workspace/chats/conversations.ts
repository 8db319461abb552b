import {isSameId} from '@/core/ids';
import {showToast} from '@/core/toast';
import {createListLoader} from '../listLoader';
import {CHAT_DETAIL_VIEW, LIST_VIEW} from '../mobileViews';
import type {ConversationMembers} from '../NavigationContext';
import {getPreBuildPrompt} from '../prompts';
import {readConversationRecord} from '../records';
import {setterOf, type StoreAccess} from '../storeAccess';
import type {Conversation, NewChatPlaceholder} from '../types';
import {readConversation, readConversations, removeConversation} from './conversationRequests';

/** Ids come from the server as numbers and from events and routes as text. */

const isNewChat = ({id}: Conversation) => id === -1 || id === 0;

const TAB_PATHS: Readonly<Record<string, string>> = {
  chat: '/chat',
  ali: '/ali-chat',
  email: '/email',
  profile: '/mobile-user-menu',
  file: '/file',
  customer: '/customer',
};

/** Its date keeps it first in any list that is sorted by time. */
export function newChatPlaceholder(): NewChatPlaceholder {
  const never = '2999-01-01T00:00:00.000000';
  return {id: -1, name: '新对话', last_message_created_at: never, created_at: never};
}

/** Selecting goes through here, so that the record and its id never disagree. */
const selection = (conversation: Conversation) => ({
  selectedConversation: conversation,
  selectedConversationId: conversation.id,
});

/** What a user who has just signed in finds. */
export const emptyConversations = () => ({
  conversations: [],
  selectedChatItem: undefined,
  selectedConversation: null,
  selectedConversationId: -1,
  relatedAliTm: null,
  relatedFiles: [],
  creatingNewChat: false,
});

export function createConversationMembers(
  access: StoreAccess,
  adminFilter: () => string,
): ConversationMembers {
  const {get, set, around} = access;
  // A load that was under way when a chat was deleted may still list it.
  const deletedIds = new Set<string>();

  // A row's id is that of the inbox's conversation, not the backend's.
  const inquirerOf = (chat: Conversation | null) =>
    (chat?.ali_inquirer_id && get().aliInquirers.find(row => isSameId(row.id, chat.ali_inquirer_id))) || null;

  const loadList = createListLoader<Conversation>({
    failure: 'Failed to fetch conversations:',
    readPage: (page, filter) => readConversations(page, filter, around().session?.accessToken),
    readRow: readConversationRecord,
    retries: access.retries,
    question: () => ({accessToken: around().session?.accessToken, filter: adminFilter()}),
    held: () => get().conversations.filter(row => !isNewChat(row)),
    show: rows =>
      set({conversations: [newChatPlaceholder(), ...rows.filter(row => !deletedIds.has(String(row.id)))]}),
    setLoading: chatListLoading => set({chatListLoading}),
  });

  return {
    ...emptyConversations(),
    conversationLoading: false,
    chatListLoading: false,

    setConversations: setterOf(access, 'conversations'),
    setSelectedChatItem: setterOf(access, 'selectedChatItem'),
    setSelectedConversationId: setterOf(access, 'selectedConversationId'),
    setCreatingNewChat: setterOf(access, 'creatingNewChat'),

    setSelectedConversation(next) {
      const conversation = typeof next === 'function' ? next(get().selectedConversation) : next;
      set(conversation ? selection(conversation) : {selectedConversation: null});
    },

    async refreshConversations(selectNew = true) {
      if (!around().session) return;
      if (selectNew) {
        set(selection(newChatPlaceholder()));
        // Before the load, which the user need not wait for to go elsewhere. And only where it changes
        // something: an administrator's lists are read again with each new view.
        if (get().mobileNavState.currentView !== 'detail') get().setMobileNavState({currentView: 'detail'});
      }
      await loadList();
    },

    onConversationSelect(conversation) {
      set({
        ...selection(conversation),
        selectedChatItem: conversation.id,
        relatedAliTm: inquirerOf(conversation),
        relatedFiles: get().files.filter(file => isSameId(file.chat_id, conversation.id)),
      });
    },

    handlerSelectConversationById(id) {
      const conversation = get().conversations.find(row => isSameId(row.id, id));
      if (conversation) get().onConversationSelect(conversation);
    },

    async refreshRelatedInfo() {
      set({relatedAliTm: inquirerOf(get().selectedConversation)});
      const files = await get().refreshFiles();
      const {selectedConversationId} = get();
      set({relatedFiles: files.filter(file => isSameId(file.chat_id, selectedConversationId))});
    },

    async handleNewChat() {
      if (around().isMobileLayout) set({mobileNavState: CHAT_DETAIL_VIEW});
      await get().refreshConversations(true);
    },

    async deleteConversation(id) {
      if (!around().session) return undefined;
      const removeRow = () => set({conversations: get().conversations.filter(row => !isSameId(row.id, id))});
      removeRow();
      // In a wide window another chat may be open beside the list, and stays so.
      if (around().isMobileLayout || isSameId(id, get().selectedConversationId))
        set(selection(newChatPlaceholder()));

      const {status} = await removeConversation(id);
      if (status !== 200) {
        showToast('删除会话失败', 'error');
        return false;
      }
      deletedIds.add(String(id));
      removeRow();
      showToast('删除会话成功', 'success');
      return true;
    },

    onRefreshConversationLastMessage(chatId, text, append = false) {
      const last_message_created_at = new Date().toISOString();
      set({
        conversations: get().conversations.map(row =>
          isSameId(row.id, chatId)
            ? {
                ...row,
                latest_message: append ? (row.latest_message ?? '') + text : text,
                last_message_created_at,
              }
            : row,
        ),
      });
    },

    getPreBuildPrompt,

    handleMobileTabPress(tab) {
      const path = TAB_PATHS[tab];
      if (!path) {
        console.log('Unknown tab:', tab);
        return;
      }
      set({mobileNavState: LIST_VIEW});
      around().openPath(path);
      if (tab === 'chat') void get().refreshConversations(false);
      // Its failure is logged, and the list stays as it was.
      if (tab === 'ali')
        get()
          .refreshAliInquirerList()
          .catch(() => undefined);
      if (tab === 'profile') void get().refreshUserInfo();
      if (tab === 'file') void get().refreshFiles();
    },
  };
}

/** Shows the title that an answer gave its chat. */
export async function renameConversation(
  {get, set}: StoreAccess,
  {chatId, title}: {chatId: number | string; title: string},
): Promise<void> {
  // Without the title, which is made of the user's words.
  console.log('[NavigationContext] Received title update event:', {chatId});
  const {selectedConversation, selectedConversationId} = get();
  if (selectedConversation && isSameId(chatId, selectedConversationId)) {
    set({selectedConversation: {...selectedConversation, name: title}});
  }
  await get().refreshConversations(false);
}

/** A chat's first prospect list is named in its record from then on, which leads to it. */
export async function learnChatCard(access: StoreAccess, chatId: number | string): Promise<void> {
  const {get, set, around, retries} = access;
  const isThisChat = (row: Conversation | null): row is Conversation => isSameId(row?.id, chatId);
  if ([get().selectedConversation, ...get().conversations].find(isThisChat)?.chat_card_id) return;

  const asker = around().session?.accessToken;
  const {data, noAnswer} = await readConversation(Number(chatId));
  if (around().session?.accessToken !== asker) return;
  retries.note(`card of chat ${chatId}`, noAnswer, () => learnChatCard(access, chatId));
  if (!data?.data) return;

  const {chat_card_id, chat_card_name, chat_card_title} = data.data;
  const withCard = (row: Conversation) =>
    isThisChat(row) ? {...row, chat_card_id, chat_card_name, chat_card_title} : row;
  const {conversations, selectedConversation} = get();
  set({
    conversations: conversations.map(withCard),
    selectedConversation: selectedConversation && withCard(selectedConversation),
  });
}

import {emitCrossPlatformEvent} from '@/core/eventBus';
import {isSameId} from '@/core/ids';
import {goneText, refusalText} from '@/core/request/failureText';
import {hasSameRows, keepIfSame} from '@/core/sameValue';
import {serverNow} from '@/core/serverClock';
import {showToast} from '@/core/toast';
import {tellGone} from '@/state/freshness/tellRefusal';
import {createListReader} from '@/state/lists/listReader';
import {createStoredList} from '@/state/lists/storedList';
import {forgetChat, forgetDeletedElsewhere, isChatHeld} from '@/state/chat/chatStore';
import {CHAT_DETAIL_VIEW, LIST_VIEW} from '../mobileViews';
import type {ConversationMembers} from '../NavigationContext';
import {getPreBuildPrompt} from '../prompts';
import {readConversationRecord} from '../records';
import {questionOf, setterOf, type StoreAccess} from '../storeAccess';
import type {Conversation, NewChatPlaceholder} from '../types';
import {
  readConversation,
  readConversations,
  removeConversation,
  renameConversation,
} from './conversationRequests';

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
  conversationsPhase: 'unread' as const,
  selectedChatItem: undefined,
  selectedConversation: null,
  selectedConversationId: -1,
  relatedAliTm: null,
  relatedFiles: [],
  creatingNewChat: false,
});

const storedChats = createStoredList('chats', readConversationRecord);

export function createConversationMembers(
  access: StoreAccess,
  adminFilter: () => string,
): ConversationMembers {
  const {get, set, around} = access;
  // A row's id is that of the inbox's conversation, not the backend's.
  const inquirerOf = (chat: Conversation | null) =>
    (chat?.ali_inquirer_id && get().aliInquirers.find(row => isSameId(row.id, chat.ali_inquirer_id))) || null;

  const list = createListReader<Conversation>({
    failure: 'Failed to fetch conversations:',
    readPage: (page, filter) => readConversations(page, filter, around().session?.accessToken),
    keyOf: ({id}) => id,
    retries: access.questions,
    question: () => questionOf(access, adminFilter()),
    get: () => ({rows: get().conversations, phase: get().conversationsPhase}),
    set: ({rows: conversations, phase: conversationsPhase}) => set({conversations, conversationsPhase}),
    setLoading: chatListLoading => set({chatListLoading}),
    onMissing: chats => void forgetDeleted(chats),
    head: newChatPlaceholder(),
    stored: {list: storedChats, filter: ''},
  });
  access.keepFresh('chatList', list.refresh);
  access.keepFresh('chatRow', ({chatId}) => chatId !== undefined && readChatAgain(access, chatId));

  return {
    ...emptyConversations(),
    conversationLoading: false,
    chatListLoading: false,

    setConversations: next => (typeof next === 'function' ? list.change(next) : set({conversations: next})),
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
      await list.load();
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

    async openConversation(id, isWished) {
      const held = get().conversations.find(row => isSameId(row.id, id));
      const {data, status, error} = held ? {data: {data: held}} : await readConversation(Number(id));
      if (!isWished()) return false;
      if (data?.data) get().onConversationSelect(data.data);
      else if (status === 404) tellGone('对话');
      else showToast(refusalText(error, '打开对话失败，请稍后重试'), 'warning');
      return Boolean(data?.data);
    },

    async refreshRelatedInfo() {
      set({relatedAliTm: inquirerOf(get().selectedConversation)});
      const files = await get().refreshFiles();
      const {selectedConversationId} = get();
      set({relatedFiles: files.filter(file => isSameId(file.chat_id, selectedConversationId))});
    },

    async handleNewChat() {
      emitCrossPlatformEvent('chat:wanted', {});
      if (around().isMobileLayout) set({mobileNavState: CHAT_DETAIL_VIEW});
      // The new chat is the user's own, and would be missing among those of a colleague beside it.
      else set({selectedOrgMemberUserId: null});
      await get().refreshConversations(true);
    },

    async deleteConversation(id) {
      if (!around().session) return undefined;
      const {selectedConversation: open} = get();
      const isOpen = isSameId(open?.id, id);
      // In a wide window another chat may be open beside the list, and stays so.
      if (around().isMobileLayout || isOpen) set(selection(newChatPlaceholder()));

      const isDeleted = await list.remove(id, async () => {
        const {status, error} = await removeConversation(id);
        // Deleted elsewhere before: what the user wants is so.
        const isGone = status === 200 || status === 404;
        if (isGone) {
          void forgetChat(id);
          showToast('删除会话成功', 'success');
        } else showToast(refusalText(error, '删除会话失败'), 'error');
        return isGone;
      });
      // Who has not gone elsewhere meanwhile finds the chat open as before.
      if (!isDeleted && isOpen && open && isNewChat({id: get().selectedConversationId, name: ''}))
        set(selection(open));
      return isDeleted;
    },

    async renameChat(id, name) {
      const {error, status} = await renameConversation(id, name);
      if (error)
        return refusalText(error, status === 404 ? goneText('对话', true) : '名称保存失败，请稍后重试');
      showChanges(access, id, {name});
      return undefined;
    },

    discardConversation(id) {
      if (isSameId(id, get().selectedConversationId)) set(selection(newChatPlaceholder()));
      void list.remove(id, async () => {
        await removeConversation(id);
        return true;
      });
    },

    onRefreshConversationLastMessage(chatId, text, append = false) {
      const last_message_created_at = new Date(serverNow()).toISOString();
      // A list that is on its way may have been put together before.
      get().setConversations(chats =>
        chats.map(row =>
          isSameId(row.id, chatId)
            ? {
                ...row,
                latest_message: append ? (row.latest_message ?? '') + text : text,
                last_message_created_at,
              }
            : row,
        ),
      );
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

/** Nothing stays here of a chat that was deleted elsewhere. The list alone is no proof: it may have come short. */
async function forgetDeleted(missing: readonly Conversation[]): Promise<void> {
  for (const {id} of missing) {
    if ((await isChatHeld(id)) && (await readConversation(id)).status === 404) forgetDeletedElsewhere(id);
  }
}

/** Shows what is new of one chat, in the list and where it is open. */
function showChanges(access: StoreAccess, chatId: number | string, changes: Partial<Conversation>): void {
  const {selectedConversation: open, setConversations} = access.get();
  const change = <Row extends Conversation>(row: Row) =>
    isSameId(row.id, chatId) ? keepIfSame({...row, ...changes}, row) : row;
  setConversations(chats => {
    const next = chats.map(change);
    return hasSameRows(next, chats) ? chats : next;
  });
  if (open) access.set({selectedConversation: change(open)});
}

/** Shows the title that an answer gave its chat. */
export function takeTitle(
  access: StoreAccess,
  {chatId, title}: {chatId: number | string; title: string},
): void {
  // Without the title, which is made of the user's words.
  console.log('[NavigationContext] Received title update event:', {chatId});
  showChanges(access, chatId, {name: title});
}

/** Reads the one chat again: its title and counts, and the prospect list that its record leads to. */
async function readChatAgain(access: StoreAccess, chatId: number | string): Promise<void> {
  const {get, around, questions} = access;
  if (!around().session || !(Number(chatId) > 0)) return;
  const request = readConversation(Number(chatId));
  const answer = await questions.ask(`chat ${chatId}`, request, () => readChatAgain(access, chatId));
  const chat = answer?.data?.data;
  if (!chat) return;
  if (get().conversations.some(({id}) => isSameId(id, chatId))) showChanges(access, chatId, chat);
  // Begun elsewhere.
  else void get().refreshConversations(false);
}

/** A chat's first prospect list is named in its record from then on, which leads to it. */
export async function learnChatCard(access: StoreAccess, chatId: number | string): Promise<void> {
  const {selectedConversation, conversations} = access.get();
  const isThisChat = (row: Conversation | null) => isSameId(row?.id, chatId);
  if ([selectedConversation, ...conversations].find(isThisChat)?.chat_card_id) return;
  await readChatAgain(access, chatId);
}

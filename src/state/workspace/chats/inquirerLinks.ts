import type {ApiResult} from '@/core/request/types';
import {showToast} from '@/core/toast';
import {moveNewChatDraft} from '@/state/chat/composerDrafts';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import type {ChatMessage} from '@/state/chat/types';
import type {InquirerLinkMembers} from '../NavigationContext';
import type {StoreAccess} from '../storeAccess';
import type {Conversation, LinkableInquirer} from '../types';
import {linkedNotice, unlinkedNotice} from './answeredBuyer';
import {linkInquirer, postNotice, readConversation, unlinkInquirer} from './conversationRequests';
import {newChatPlaceholder} from './conversations';
import {startConversation} from './startConversation';

/** A notice stays in its chat for good, so none may follow a change that the backend has refused. */
function expectAccepted({status, error}: ApiResult): void {
  if (status < 200 || status > 299) throw new Error(error ?? `The link was answered with ${status}`);
}

/** What a chat knows of its inquirer once they are untied. */
const NOBODY = {
  inquirer_id: null,
  ali_inquirer_id: null,
  inquirer_name: undefined,
  inquirer_company_name: undefined,
  inquirer_country: undefined,
  inquirer_email: undefined,
  inquirer_phone: undefined,
  inquirer_position: undefined,
} satisfies Partial<Conversation>;

type Notice = ChatMessage | undefined;

/** Ties the open chat to an inquirer and unties it. */
export function createInquirerLinkMembers({get, set, around, questions}: StoreAccess): InquirerLinkMembers {
  let busyFor: string | undefined;

  /** One change at a time. It is told when the session that asked for it is over: nothing may follow then. */
  async function change(steps: (isWanted: () => boolean) => Promise<Notice>): Promise<Notice> {
    const token = around().session?.accessToken;
    if (token === undefined || busyFor === token) return undefined;
    busyFor = token;
    try {
      return await steps(questions.watch());
    } finally {
      if (busyFor === token) busyFor = undefined;
    }
  }

  /** The user may have opened another chat meanwhile, and stays there. */
  function showChanged(chatId: number, changes: Partial<Conversation>): void {
    const {conversations, selectedConversation: open, onConversationSelect} = get();
    set({conversations: conversations.map(row => (row.id === chatId ? {...row, ...changes} : row))});
    if (open?.id === chatId) onConversationSelect({...open, ...changes});
  }

  async function startChatAbout(name: string, isWanted: () => boolean): Promise<number | undefined> {
    const {session} = around();
    const created = await startConversation({user_id: session?.userId, name: `关于 ${name}`}, session);
    if (!isWanted()) return undefined;
    if (!created) {
      showToast('创建会话失败', 'error');
      return undefined;
    }
    const {conversations, selectedConversationId, onConversationSelect} = get();
    set({
      conversations: [newChatPlaceholder(), created, ...conversations.filter(row => isCreatedChat(row.id))],
    });
    if (!isCreatedChat(selectedConversationId)) {
      moveNewChatDraft(created.id);
      onConversationSelect(created);
    }
    return created.id;
  }

  async function link(inquirer: LinkableInquirer, isWanted: () => boolean): Promise<Notice> {
    const openId = get().selectedConversationId;
    const chatId = isCreatedChat(openId)
      ? openId
      : await startChatAbout(inquirer.inquirer_name ?? '', isWanted);
    if (chatId === undefined) return undefined;

    const answer = await linkInquirer(chatId, inquirer.id);
    if (!isWanted()) return undefined;
    expectAccepted(answer);

    // The link stands also when its details cannot be read.
    const chat = (await readConversation(chatId)).data?.data;
    if (!isWanted()) return undefined;
    const name = chat?.inquirer_name ?? inquirer.inquirer_name ?? '';
    showChanged(chatId, {
      ...chat,
      inquirer_id: inquirer.id,
      ali_inquirer_id: inquirer.ali_inquirer_id,
      inquirer_name: name,
      inquirer_company_name: chat?.inquirer_company_name ?? '',
      inquirer_country: chat?.inquirer_country ?? '',
      inquirer_email: chat?.inquirer_email ?? '',
      inquirer_phone: chat?.inquirer_phone ?? '',
    });

    const notice = await postNotice(chatId, linkedNotice(name));
    if (!isWanted()) return undefined;
    const formerChatId = answer.data?.data?.existing_rel_chat_id;
    if (formerChatId) void postNotice(formerChatId, unlinkedNotice(name));

    const reload = get().refreshConversations(false);
    if (!around().isMobileLayout) await reload;
    return isWanted() ? notice.data?.data : undefined;
  }

  async function unlink(isWanted: () => boolean): Promise<Notice> {
    const chat = get().selectedConversation;
    if (!chat?.inquirer_id) return undefined;

    const answer = await unlinkInquirer(chat.id, chat.inquirer_id);
    if (!isWanted()) return undefined;
    expectAccepted(answer);

    showChanged(chat.id, NOBODY);

    const notice = await postNotice(chat.id, unlinkedNotice(chat.inquirer_name));
    if (!isWanted()) return undefined;
    await get().refreshConversations(false);
    return isWanted() ? notice.data?.data : undefined;
  }

  return {
    handleLinkInquirer: inquirer => change(isWanted => link(inquirer, isWanted)),
    handleUnlinkInquirer: () => change(unlink),
  };
}

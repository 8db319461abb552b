import {send} from '@/api/send';
import type {ApiResult} from '@/core/request/types';
import type {ChatMessage} from '@/state/chat/types';
import {pageOf} from '@/state/lists/listPages';
import {readConversationRecord} from '../records';
import type {Conversation} from '../types';

export interface Body<Data> {
  data?: Data;
}

/** How a chat settles look-ups of key contacts without asking, and until when. */
export type ContactsPolicy = 'approve' | 'reject';
type PolicyTimes = Pick<Conversation, 'contacts_auto_approve_before' | 'contacts_auto_reject_before'>;

export interface NewConversation {
  name?: string;
  user_id?: string;
}

const chatPath = (id: number | string) => `/chats/${encodeURIComponent(id)}`;

async function withChatInShape(
  request: Promise<ApiResult<Body<unknown>>>,
): Promise<ApiResult<Body<Conversation>>> {
  const {data: body, ...result} = await request;
  return {...result, ...(body && {data: {data: readConversationRecord(body.data)}})};
}

export const readConversations = (page: number, filter: string, token?: string) =>
  pageOf(send({path: `/chats?page=${page}&pageSize=50${filter}`, token}), readConversationRecord);

export const readConversation = (id: number) => withChatInShape(send({path: chatPath(id)}));

export const createConversation = (body: NewConversation, token?: string) =>
  withChatInShape(send({method: 'POST', path: '/chats', body, token}));

/** Sends the name as it was typed. */
export const renameConversation = (id: number, name: string) =>
  send({method: 'PATCH', path: chatPath(id), body: {name}});

/** Creates a chat that is linked to an inquirer from its start. */
export const createInquirerConversation = (body: {
  ali_inquirer_id: string;
  name: string;
  owner_ali_id?: string;
}) => send<Body<Conversation>>({method: 'POST', path: '/chats/alibaba', body});

export const removeConversation = (id: number | string) => send({method: 'DELETE', path: chatPath(id)});

/** The answer names the chat that held this inquirer before. */
export const linkInquirer = (chatId: number, inquirerId: number) =>
  send<Body<{existing_rel_chat_id?: number}>>({
    method: 'POST',
    path: `${chatPath(chatId)}/inquirer`,
    body: {inquirer_id: inquirerId},
  });

export const unlinkInquirer = (chatId: number, inquirerId: number) =>
  send({method: 'DELETE', path: `${chatPath(chatId)}/inquirer`, query: {inquirer_id: inquirerId}});

/** Without a policy the chat asks again. */
export const putContactsPolicy = (chatId: number, policy: ContactsPolicy | undefined) =>
  send<Body<PolicyTimes>>({
    method: policy ? 'PUT' : 'DELETE',
    path: `${chatPath(chatId)}/contacts-auto-policy`,
    body: policy && {policy},
  });

export const postNotice = (chatId: number, message: string) =>
  send<Body<ChatMessage>>({
    method: 'POST',
    path: `${chatPath(chatId)}/message`,
    body: {message, type: 'NOTIFICATION'},
  });

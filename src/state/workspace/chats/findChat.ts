import {isSameId} from '@/core/ids';
import type {Conversation} from '../types';
import {readConversation} from './conversationRequests';

/** The record of a chat that the list may not hold, or the given one without an answer. Nothing for a deleted chat. */
export async function findChat(
  listed: readonly Conversation[],
  chat: Conversation,
): Promise<Conversation | undefined> {
  const row = listed.find(({id}) => isSameId(id, chat.id));
  if (row) return row;
  const {status, data} = await readConversation(chat.id);
  return data?.data ?? (status === 404 ? undefined : chat);
}

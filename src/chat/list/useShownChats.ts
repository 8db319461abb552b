import {useMemo} from 'react';
import {parseServerTime} from '@/core/time';
import type {Conversation} from '@/state/workspace/types';

const lastActivityOf = (chat: Conversation) => chat.last_message_created_at || chat.created_at;

/** Chats without a readable time stand last. */
export function newestFirst(chats: readonly Conversation[], timeTextOf = lastActivityOf): Conversation[] {
  const timeOf = (text: string | undefined) => (text && parseServerTime(text).getTime()) || 0;
  // Each time is read once and not with every comparison.
  return chats
    .map(chat => ({chat, time: timeOf(timeTextOf(chat))}))
    .sort((one, other) => other.time - one.time)
    .map(({chat}) => chat);
}

const SEARCHED = ['inquirer_name', 'inquirer_position', 'latest_message', 'name', 'company_name'] as const;

export function filterChats<Chat extends Conversation>(
  chats: readonly Chat[],
  query: string,
): readonly Chat[] {
  if (!query) return chats;
  const lowerQuery = query.toLowerCase();
  const mayBeId = /^-?\d*$/.test(query);
  return chats.filter(
    chat =>
      SEARCHED.some(field => chat[field]?.toLowerCase().includes(lowerQuery)) ||
      (mayBeId && String(chat.id).includes(query)),
  );
}

/** The chats that match the query, newest first. */
export function useShownChats(chats: readonly Conversation[], query: string): readonly Conversation[] {
  const ordered = useMemo(() => newestFirst(chats), [chats]);
  return useMemo(() => filterChats(ordered, query), [ordered, query]);
}

import {useEffect, useMemo} from 'react';
import {searchFormOf} from '@/core/text';
import {parseServerTime} from '@/core/time';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {Conversation} from '@/state/workspace/types';

export const lastActivityOf = (chat: Conversation) => chat.last_message_created_at || chat.created_at;

/** Chats without a readable time stand last. */
export function newestFirst(chats: readonly Conversation[], timeTextOf = lastActivityOf): Conversation[] {
  const timeOf = (text: string | undefined) => (text && parseServerTime(text).getTime()) || 0;
  // Each time is read once and not with every comparison.
  return chats
    .map(chat => ({chat, time: timeOf(timeTextOf(chat))}))
    .sort((one, other) => other.time - one.time)
    .map(({chat}) => chat);
}

const SEARCHED = [
  'name',
  'inquirer_name',
  'inquirer_position',
  'inquirer_company_name',
  'inquirer_country',
  'company_name',
  'latest_message',
] as const;

export function filterChats<Chat extends Conversation>(
  chats: readonly Chat[],
  query: string,
): readonly Chat[] {
  const wanted = searchFormOf(query);
  if (!wanted) return chats;
  const mayBeId = /^-?\d+$/.test(wanted);
  return chats.filter(
    chat =>
      SEARCHED.some(field => searchFormOf(chat[field]).includes(wanted)) ||
      (mayBeId && String(chat.id).includes(wanted)),
  );
}

/** Where no chat matches, one may have got its name elsewhere: they are compared with the server's. */
export function useSecondLook(isNothingFound: boolean): void {
  const refreshConversations = useNavigationContext(workspace => workspace.refreshConversations);
  useEffect(() => {
    if (isNothingFound) void refreshConversations(false);
  }, [isNothingFound, refreshConversations]);
}

/** The chats that match the query, newest first. */
export function useShownChats(chats: readonly Conversation[], query: string): readonly Conversation[] {
  const ordered = useMemo(() => newestFirst(chats), [chats]);
  return useMemo(() => filterChats(ordered, query), [ordered, query]);
}

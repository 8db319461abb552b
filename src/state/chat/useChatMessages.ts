import {useCallback, useState, useSyncExternalStore} from 'react';
import {useChatContext} from './ChatProvider';
import {ANSWER_TYPES} from './messageRecords';
import type {ChatId, ChatMessage} from './types';

/**
 * Follows something of a chat's messages, oldest first. The caller is drawn again only when what `select`
 * gives is another value; hand over the same function as long as it reads the same.
 */
export function useChatMessages<T>(chatId: ChatId, select: (messages: ChatMessage[]) => T): T {
  const subscribe = useChatContext(chat => chat.subscribe);
  const getMessages = useChatContext(chat => chat.getMessagesFromMemory);
  const subscribeToChat = useCallback(
    (listener: () => void) => subscribe(chatId, listener),
    [chatId, subscribe],
  );
  return useSyncExternalStore(subscribeToChat, () => select(getMessages(chatId)));
}

const isSamePlace = (one: ChatMessage | undefined, other: ChatMessage) =>
  one === other || (one?.id === other.id && one.type === other.type);

function createOrder() {
  let source: ChatMessage[] | undefined;
  let newestFirst: ChatMessage[] = [];
  return (messages: ChatMessage[]): ChatMessage[] => {
    if (messages === source) return newestFirst;
    const isSameOrder =
      messages.length === source?.length &&
      messages.every((message, position) => isSamePlace(source?.[position], message));
    source = messages;
    if (!isSameOrder) newestFirst = messages.toReversed();
    return newestFirst;
  };
}

/**
 * The chat's messages, newest first. The list is another one only after a message came, went or changed its
 * type. A growing answer leaves it alone: each row follows its own message with `useLiveMessage`.
 * The caller serves one chat only.
 */
export function useMessageOrder(chatId: ChatId): ChatMessage[] {
  const [order] = useState(createOrder);
  return useChatMessages(chatId, order);
}

/** The present record of a message that stands at a place of `useMessageOrder`. */
export function useLiveMessage(chatId: ChatId, message: ChatMessage, place: number): ChatMessage {
  const find = useCallback(
    (messages: ChatMessage[]) => {
      const atPlace = messages.at(-1 - place);
      if (atPlace?.id === message.id) return atPlace;
      return messages.findLast(({id}) => id === message.id) ?? message;
    },
    [message, place],
  );
  return useChatMessages(chatId, find);
}

const isEmptyList = (messages: ChatMessage[]) => messages.length === 0;
export const useIsEmptyChat = (chatId: ChatId): boolean => useChatMessages(chatId, isEmptyList);

/** The assistant waits for an answer that can only be given in the message itself. */
const asksTheUser = ({type, interrupts}: ChatMessage): boolean => {
  // Only answers show their questions. Any other message would block the composer for good.
  if (!interrupts?.length || !ANSWER_TYPES.has(type)) return false;
  const last = interrupts.findLast(Boolean);
  if (!last || last.resume_value) return false;
  // So would a question that offers no way to answer it.
  return Boolean(last.options?.length || last.allow_text_input || last.allow_reject);
};
const hasOpenQuestion = (messages: ChatMessage[]) => messages.some(asksTheUser);
export const useHasOpenQuestion = (chatId: ChatId): boolean => useChatMessages(chatId, hasOpenQuestion);

import {useState, useSyncExternalStore} from 'react';
import type {ChatId, ChatMessage} from '../types';
import {ANSWER_TYPES} from './messageRecords';
import {useChatSource, type MessageSource} from './messageSource';

/**
 * Follows something of a source's messages, oldest first. The caller is drawn again only when what `select`
 * gives is another value.
 */
export function useMessages<T>(source: MessageSource, select: (messages: ChatMessage[]) => T): T {
  return useSyncExternalStore(source.subscribe, () => select(source.get()));
}

/** The same for a chat of the chat store. */
export function useChatMessages<T>(chatId: ChatId, select: (messages: ChatMessage[]) => T): T {
  return useMessages(useChatSource(chatId), select);
}

/** Where two lists begin to differ. It runs through the whole chat with every piece of an answer, so it calls nothing. */
function firstChange(before: readonly ChatMessage[], now: readonly ChatMessage[]): number {
  let place = 0;
  while (place < now.length && before[place] === now[place]) place++;
  return place;
}

const isSamePlace = (one: ChatMessage | undefined, other: ChatMessage) =>
  one === other || (one?.id === other.id && one.type === other.type);

function createOrder() {
  let source: ChatMessage[] | undefined;
  let newestFirst: ChatMessage[] = [];
  return (messages: ChatMessage[]): ChatMessage[] => {
    if (messages === source) return newestFirst;
    const from = firstChange(source ?? [], messages);
    const isSameOrder =
      messages.length === source?.length &&
      messages.slice(from).every((message, place) => isSamePlace(source?.[from + place], message));
    source = messages;
    if (!isSameOrder) newestFirst = [...messages].reverse();
    return newestFirst;
  };
}

/**
 * The messages, newest first. The list is another one only after a message came, went or changed its
 * type. A growing answer leaves it alone: each row follows its own message with `useLiveMessage`.
 * The caller serves one source only.
 */
export function useMessageOrder(source: MessageSource): ChatMessage[] {
  const [order] = useState(createOrder);
  return useMessages(source, order);
}

/** The present record of a message that stood at this place, counted from the newest. */
export function findPresent(messages: ChatMessage[], message: ChatMessage, place: number): ChatMessage {
  const atPlace = messages.at(-1 - place);
  if (atPlace?.id === message.id) return atPlace;
  return messages.findLast(({id}) => id === message.id) ?? message;
}

const GROWING: ReadonlySet<string> = new Set<keyof ChatMessage>(['message', 'report_preview_markdown']);

/** Nothing has changed but the length of texts that had begun before. */
function hasOnlyGrown(before: ChatMessage, now: ChatMessage): boolean {
  const fields = Object.keys(now) as (keyof ChatMessage)[];
  return (
    fields.length === Object.keys(before).length &&
    fields.every(field => before[field] === now[field] || (GROWING.has(field) && before[field] && now[field]))
  );
}

function createFinder() {
  let last: ChatMessage | undefined;
  return (present: ChatMessage) =>
    present.isGenerating && last && hasOnlyGrown(last, present) ? last : (last = present);
}

/**
 * The present record of a message that stands at a place of `useMessageOrder`. That of an answer stays the same
 * while only its texts get longer: `useGrowingMessage` follows those.
 */
export function useLiveMessage(source: MessageSource, message: ChatMessage, place: number): ChatMessage {
  const [steady] = useState(createFinder);
  return useMessages(source, messages => steady(findPresent(messages, message, place)));
}

const isEmptyList = (messages: ChatMessage[]) => messages.length === 0;
export const useIsEmptyChat = (source: MessageSource): boolean => useMessages(source, isEmptyList);

/** The assistant waits for an answer that can only be given in the message itself. */
export const asksTheUser = ({type, interrupts}: ChatMessage): boolean => {
  // Only answers show their questions. Any other message would block the composer for good.
  if (!interrupts?.length || !ANSWER_TYPES.has(type)) return false;
  const last = interrupts.findLast(Boolean);
  if (!last || last.resume_value || last.is_refused) return false;
  // A question that offers no way to answer it would block the composer, too.
  return Boolean(last.options?.length || last.allow_text_input || last.allow_reject);
};

/** While there is no open question, only a message that is new or has changed can bring one. */
function createQuestionWatch() {
  let before: ChatMessage[] = [];
  let isOpen = false;
  return (messages: ChatMessage[]): boolean => {
    if (messages === before) return isOpen;
    isOpen = messages.slice(isOpen ? 0 : firstChange(before, messages)).some(asksTheUser);
    before = messages;
    return isOpen;
  };
}

/** The place of the open question's message in `useMessageOrder`. */
export function findOpenQuestion(source: MessageSource): number {
  const messages = source.get();
  return messages.length - 1 - messages.findLastIndex(asksTheUser);
}

/** What the user has asked for when the assistant came to the open question. */
export function findOpenRequest(messages: ChatMessage[]): string | undefined {
  const answer = messages.findLastIndex(asksTheUser);
  return messages.findLast(({type}, place) => place < answer && type === 'USER')?.message;
}

export function useHasOpenQuestion(source: MessageSource): boolean {
  const [hasOpenQuestion] = useState(createQuestionWatch);
  return useMessages(source, hasOpenQuestion);
}

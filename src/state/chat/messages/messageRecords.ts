import {isSameId} from '@/core/ids';
import {isPresent} from '@/core/readers';
import {hasSameRows, keepIfSame} from '@/core/sameValue';
import {parseServerTime} from '@/core/time';
import {parseActions} from '../actions/messageActions';
import {composerQuoteKey} from '../composerQuotes';
import {without} from '../questionParts';
import type {ChatId, ChatMessage, ComposerQuote, MessageId} from '../types';

/** One key for everything that is kept per chat: events and routes carry the id as text. */
export const chatKey = (chatId: ChatId): string => String(chatId);

/** The id of a chat that has yet to be created. */
export const NEW_CHAT = -1;

/** -1 and 0 stand for a chat that does not exist yet. */
export const isCreatedChat = (chatId: ChatId | null | undefined): chatId is ChatId =>
  isPresent(chatId) && Number(chatId) > 0;

/** What the assistant says, whichever way its answer ended. */
export const ANSWER_TYPES: ReadonlySet<ChatMessage['type']> = new Set([
  'SYSTEM',
  'ERROR',
  'VIOLATION',
  'CANCELLED',
]);

/**
 * The answer of which more is to come, or may be. Only the newest of what the server has said can be one: it answers
 * one question after the other. One that was stopped or refused has another type at once.
 */
export function findOpenAnswer(messages: readonly ChatMessage[]): ChatMessage | undefined {
  const newest = messages.findLast(({type, waiting}) => type !== 'NOTIFICATION' && !waiting);
  return newest?.type === 'SYSTEM' && newest.isGenerating ? newest : undefined;
}

export function withChatId(message: ChatMessage, chatId: ChatId): ChatMessage {
  if (!isCreatedChat(chatId) || isSameId(message.chat_id, chatId)) return message;
  return {...message, chat_id: Number(chatId)};
}

/** Copies only the messages whose owner changes; the list itself stays when none does. */
export function stampMessagesWithChatId(messages: ChatMessage[], chatId: ChatId): ChatMessage[] {
  const isForeign = (message: ChatMessage) => withChatId(message, chatId) !== message;
  return messages.some(isForeign) ? messages.map(message => withChatId(message, chatId)) : messages;
}

/** The server's value counts whenever its record has the member at all, also when it is null, false or 0. */
const SERVER_FIRST = [
  'thinking',
  'waiting',
  'tool_generating',
  'tool_text',
  'bind_needed',
  'report_generating',
  'report_preview_markdown',
  'report_markdown',
  'report_key',
  'report_name',
  'ali_inquirer_id',
  'lacks_buyer_news',
  'lacks_buyer_history',
] as const satisfies (keyof ChatMessage)[];

/** An empty value of the server says nothing against the one held here. */
const FILLED_FIRST = ['message', 'status', 'thinking_seconds'] as const satisfies (keyof ChatMessage)[];

/** All that a message has begun, by their files. The text that it holds is of the last. */
const reportsOf = ({actions, report_key}: ChatMessage) =>
  parseActions(actions)
    .flatMap(action => (action?.type === 'report' ? (action.key ?? '') : []))
    .join() || report_key;

function mergeRecord(loaded: ChatMessage, held: ChatMessage): ChatMessage {
  const kept: Partial<ChatMessage> = {};
  const keep = <Name extends keyof ChatMessage>(name: Name) => {
    if (held[name] !== undefined) kept[name] = held[name];
  };
  SERVER_FIRST.filter(name => !(name in loaded)).forEach(keep);
  // The text of a report says nothing about the next one, which the answer has written elsewhere.
  if (!held.report_generating && loaded.report_key && reportsOf(loaded) !== reportsOf(held)) {
    delete kept.report_markdown;
    delete kept.report_preview_markdown;
  }
  FILLED_FIRST.filter(name => !loaded[name] && held[name]).forEach(keep);
  if (!loaded.quotes) keep('quotes');
  if (held.interrupts?.some(question => question?.is_refused)) {
    // The server's list does not say that an answer to a question was refused.
    kept.interrupts = loaded.interrupts?.map((question, place) =>
      question && held.interrupts?.[place]?.is_refused ? {...question, is_refused: true} : question,
    );
  }
  return keepIfSame({...loaded, ...kept}, held);
}

/** The server's messages in the server's order, filled up with what only this device knows of them. */
export function mergeServerDataWithMemory(server: ChatMessage[], memory: ChatMessage[]): ChatMessage[] {
  const heldById = new Map(memory.map(message => [message.id, message]));
  return server.map(loaded => {
    const held = loaded.id ? heldById.get(loaded.id) : undefined;
    return held ? mergeRecord(loaded, held) : loaded;
  });
}

/** What is known of a question that waits for its confirmation, or was given back without one. */
export type SoughtQuestion = {
  text: string;
  quotes?: ComposerQuote[];
  /** The last of the server's messages that stood before it. */
  askedAfter?: MessageId;
  /** By the server's clock. */
  askedAt?: string;
  /** The chat was made for it, and has no older one. */
  isFirst?: boolean;
};

/** More than two clocks differ by. */
const OLDER_MS = 2 * 60_000;

const isOlder = ({created_at}: ChatMessage, askedAt: string | undefined): boolean =>
  Boolean(created_at && askedAt) &&
  parseServerTime(created_at!).getTime() < parseServerTime(askedAt!).getTime() - OLDER_MS;

/** Whether a list that came from the server has this very question, and not just an earlier one of its words. */
export function isAmong(
  {text, quotes = [], askedAfter, askedAt, isFirst}: SoughtQuestion,
  messages: ChatMessage[],
): boolean {
  const firstNew = messages.findIndex(({id}) => id === askedAfter) + 1;
  return messages
    .slice(firstNew)
    .some(
      message =>
        message.type === 'USER' &&
        message.message === text &&
        without(message.quotes ?? [], quotes, composerQuoteKey).length === 0 &&
        !message.waiting &&
        (firstNew > 0 || isFirst || !isOlder(message, askedAt)),
    );
}

type LoadedMessages = {
  server: ChatMessage[];
  /** What memory held when the server was asked. */
  atStart: ChatMessage[];
  /** What memory holds now. */
  current: ChatMessage[];
  /** Whether the answer stream still owes this message something. */
  isBeingWritten: (message: ChatMessage) => boolean;
  /** Whether the server has ever listed this message: what just came by stream may be missing there a while. */
  wasListed: (message: ChatMessage) => boolean;
};

/**
 * Takes over a list that took a while to load. What was written, added or deleted here meanwhile is newer
 * than the server's copy and stays; everything else is as the server says.
 */
export function mergeLoadedMessages({
  server,
  atStart,
  current,
  isBeingWritten,
  wasListed,
}: LoadedMessages): ChatMessage[] {
  const startById = new Map(atStart.map(message => [message.id, message]));
  const currentById = new Map(current.map(message => [message.id, message]));
  const isNewerHere = (held: ChatMessage) => held !== startById.get(held.id) || isBeingWritten(held);

  const remaining = server.filter(loaded => currentById.has(loaded.id) || !startById.has(loaded.id));
  const merged = mergeServerDataWithMemory(remaining, current).map(message => {
    const held = currentById.get(message.id);
    return held && isNewerHere(held) ? keepIfSame({...message, ...held}, held) : message;
  });

  const onServer = new Set(server.map(message => message.id));
  // The server's record of a question that waits here for its confirmation.
  const isStored = (question: ChatMessage) => {
    const before = current.slice(0, current.indexOf(question)).findLast(({id}) => onServer.has(id));
    const {message: text = '', quotes, created_at: askedAt, isFirst} = question;
    const sought = {text, quotes, askedAfter: before?.id, askedAt, isFirst};
    return isAmong(
      sought,
      merged.filter(({id}) => id === before?.id || !currentById.has(id)),
    );
  };
  const onlyHere = current.filter(held => {
    if (onServer.has(held.id)) return false;
    // The server may have stored this question already, and its confirmation is only still on the way.
    if (held.waiting) return isNewerHere(held) && !isStored(held);
    return isNewerHere(held) || !wasListed(held);
  });

  const messages = [...merged, ...onlyHere];
  return hasSameRows(messages, current) ? current : messages;
}

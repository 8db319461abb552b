import {aText, isPresent} from '@/core/readers';
import {serverNow} from '@/core/serverClock';
import {
  appendChatCardAction,
  appendCompanyBasicAction,
  appendReportAction,
  appendTendataRecords,
  hasOpenReport,
  nameReportActions,
  updateChatCardActions,
} from '../actions/changeActions';
import {INQUIRER_REPLY_ACTION} from '../actions/messageActions';
import {
  buildChatCardFromSsePayload,
  buildCompanyBasicFromSsePayload,
  normalizeTendataRecord,
} from '../actions/streamedRecords';
import {withChatId} from '../messages/messageRecords';
import {readInterrupt, readMessage, readPointsDetails} from '../messages/readMessage';
import type {ChatId, ChatMessage, MessageId} from '../types';

/** Every kind of event that this version knows. Whoever reads them names each, so a new one is asked for there. */
export type StreamEventType =
  | 'query_message'
  | 'response_message'
  | 'title'
  | 'i'
  | 'f'
  | 't'
  | 'rc'
  | 'rc_done'
  | 'chat_card'
  | 'chat_card_update'
  | 'company_basic'
  | 'tendata'
  | 'interrupt'
  | 'inquirer_reply'
  | 'bind'
  | 'credit'
  | 'stopped'
  | 'e'
  | 'violation';

/** The data of one event of an answer stream, as the server sends it. */
export type ChatStreamEvent = {
  type?: StreamEventType;
  /** The message that the event concerns. */
  mid?: MessageId;
  /** Its form depends on the type. */
  v?: unknown;
  cid?: ChatId;
  c_id?: ChatId;
  report_key?: string;
  report_name?: string;
  /** The answer is complete. */
  done?: boolean;
  /** The stream is over. */
  close?: boolean;
};

export type KnownEvent = ChatStreamEvent & {type: StreamEventType};

export type StreamContext = {
  chatId: ChatId;
  /** The message being written, for events that name none. */
  currentMid?: MessageId | null;
  /** The question shown in the chat that the server has not confirmed yet. */
  waitingMessageId?: string | null;
};

type Fields = Record<string, unknown>;

export const fieldsOf = (value: unknown): Fields =>
  typeof value === 'object' && value !== null ? (value as Fields) : {};

export const isMessageId = (value: unknown): value is MessageId =>
  (typeof value === 'number' && value !== 0) || (typeof value === 'string' && value !== '');

/** Points are booked on the newest messages only. */
const CHARGED_MESSAGES = 3;

/** Looks from the newest message back: that is where streams write, however long the chat is. */
function findMessage(messages: ChatMessage[], mid: MessageId | null | undefined): number {
  if (!isMessageId(mid)) return -1;
  const wanted = String(mid);
  return messages.findLastIndex(message => String(message.id) === wanted);
}

/** Replaces one message and leaves every other record the same object. */
function replaceAt(
  messages: ChatMessage[],
  position: number,
  change: (message: ChatMessage) => Partial<ChatMessage>,
): ChatMessage[] {
  const message = messages[position];
  if (!message) return messages;
  const changed = [...messages];
  changed[position] = {...message, ...change(message)};
  return changed;
}

/** The text begins or goes on; an answer that is not in the list yet starts with it. */
function addText(
  messages: ChatMessage[],
  mid: MessageId,
  chatId: ChatId,
  change: (message: ChatMessage) => Partial<ChatMessage>,
): ChatMessage[] {
  const position = findMessage(messages, mid);
  if (position !== -1) return replaceAt(messages, position, change);
  const started: ChatMessage = {
    id: mid,
    type: 'SYSTEM',
    status: '',
    message: '',
    created_at: new Date(serverNow()).toISOString(),
    thinking_seconds: 0,
    isGenerating: true,
  };
  return [...messages, withChatId({...started, ...change(started)}, chatId)];
}

const addStatus = (piece: string) => (message: ChatMessage) => ({
  status: (message.status ?? '') + piece,
  thinking: message.status ? message.thinking : true,
  isGenerating: true,
});

const addAnswer = (piece: string) => (message: ChatMessage) => ({
  message: (message.message ?? '') + piece,
  thinking: false,
  isGenerating: true,
  tool_generating: false,
  tool_text: '',
});

/**
 * What is written now takes the place of the report before, which has a file of its own. Of one that had begun unheard
 * no text shows before it is stored: the rest would begin in the middle of a sentence.
 */
const beginReport = (message: ChatMessage): Partial<ChatMessage> =>
  message.report_generating
    ? {}
    : {
        report_generating: true,
        report_key: '',
        report_markdown: undefined,
        report_preview_markdown: hasOpenReport(message) ? undefined : '',
      };

const addToolText = (piece: string) => (message: ChatMessage) => ({
  ...beginReport(message),
  actions: appendReportAction(message),
  tool_generating: true,
  tool_text: (message.tool_text ?? '') + piece,
});

const addReport = (piece: string) => (message: ChatMessage) => {
  const begun = beginReport(message);
  const {report_preview_markdown: text} = {...message, ...begun};
  return {...begun, actions: appendReportAction(message), report_preview_markdown: text?.concat(piece)};
};

const isAtWork = ({isGenerating, thinking, report_generating}: ChatMessage) =>
  isGenerating || thinking || report_generating;

/** The answer has ended: nothing thinks any more, and a report that is not stored by now never will be. */
const atRest = ({isGenerating: _over, ...message}: ChatMessage): ChatMessage => ({
  ...message,
  thinking: false,
  ...(message.report_generating && {report_generating: false}),
});

function confirmQuestion(messages: ChatMessage[], question: Fields, context: StreamContext): ChatMessage[] {
  if (!isMessageId(question.id)) return messages;
  const isHeld = findMessage(messages, question.id) !== -1;
  const waitingAt = findMessage(messages, context.waitingMessageId);
  if (isHeld && waitingAt === -1) return messages;
  const waiting = messages[waitingAt];
  const others = waiting ? messages.filter(message => message !== waiting) : messages;
  if (isHeld) return others;
  // What only this device knows of it stays.
  const {ali_inquirer_id, lacks_buyer_news, lacks_buyer_history} = waiting ?? {};
  const own = ali_inquirer_id && {ali_inquirer_id, lacks_buyer_news, lacks_buyer_history};
  return [...others, withChatId({...(question as ChatMessage), ...own}, context.chatId)];
}

function overlayAnswer(messages: ChatMessage[], given: Fields, chatId: ChatId): ChatMessage[] {
  // The record stands for all that this device has missed, but for the text of a report.
  const answer = hasOpenReport(given)
    ? {...given, report_generating: true, report_markdown: undefined, report_preview_markdown: undefined}
    : given;
  if (!isMessageId(answer.id)) return messages;
  const defaults = {status: '', message: '', thinking_seconds: 0, thinking: true, isGenerating: true};
  const position = findMessage(messages, answer.id);
  const held = messages[position];
  if (!held) {
    const given = Object.entries(answer).filter(([, value]) => isPresent(value));
    const started = {type: 'SYSTEM', ...answer, ...defaults, ...Object.fromEntries(given)} as ChatMessage;
    return [...messages, withChatId(started, chatId)];
  }
  const missing = Object.entries(defaults).filter(([name]) => !isPresent(held[name as keyof ChatMessage]));
  const overlaid = {...held, ...Object.fromEntries(missing), ...answer} as ChatMessage;
  return replaceAt(messages, position, () => withChatId(overlaid, chatId));
}

/**
 * The server speaks in place of an answer. A question never turns into its own error:
 * when the answer has not begun, the text stands in a message behind the question.
 */
function refuseAnswer(
  messages: ChatMessage[],
  type: 'ERROR' | 'VIOLATION',
  mid: MessageId | null | undefined,
  text: string,
  chatId: ChatId,
): ChatMessage[] {
  const position = findMessage(messages, mid);
  const target = messages[position];
  if (target && target.type !== 'USER')
    return replaceAt(messages, position, () => ({type, message: text, thinking: false}));
  if (!isMessageId(mid)) return messages;
  const id = target ? `${mid}-${type}` : mid;
  if (findMessage(messages, id) !== -1) return messages;
  const refusal: ChatMessage = {id, type, message: text, created_at: new Date(serverNow()).toISOString()};
  return [...messages, withChatId(refusal, chatId)];
}

function updateChatCard(
  messages: ChatMessage[],
  position: number,
  payload: Fields,
  event: ChatStreamEvent,
  context: StreamContext,
): ChatMessage[] {
  const cardId = Number(payload.id);
  return replaceAt(messages, position, message => {
    const {actions, found} = updateChatCardActions(message.actions ?? [], cardId, {
      title: isPresent(payload.title) ? String(payload.title) : undefined,
      status: isPresent(payload.status) ? String(payload.status) : undefined,
    });
    if (found) return {actions};
    const card = buildChatCardFromSsePayload(payload, event.cid ?? context.chatId, message.id);
    return {actions: appendChatCardAction(message, card)};
  });
}

/**
 * What one event of an answer stream makes of a chat's messages. Gives a new list in which the changed
 * message alone is a new record, or the very same list when nothing changes.
 */
export function applyStreamEvent(
  messages: ChatMessage[],
  event: ChatStreamEvent,
  context: StreamContext,
): ChatMessage[] {
  const {chatId} = context;
  if (event.done) {
    // Only the answer that this stream has written has ended: others may come from a list, and lack a part.
    const written = messages[findMessage(messages, context.currentMid)];
    const hasEnded = (message: ChatMessage) => isAtWork(message) && (!written || message === written);
    return messages.some(hasEnded)
      ? messages.map(message => (hasEnded(message) ? atRest(message) : message))
      : messages;
  }

  const target = isMessageId(event.mid) ? event.mid : context.currentMid;
  const piece = isPresent(event.v) ? String(event.v) : '';
  const value = fieldsOf(event.v);
  // Results of tools belong to the message that they name; they have no use for the current one.
  const named = findMessage(messages, event.mid);

  switch (event.type) {
    case 'f':
      return isMessageId(target) && piece ? addText(messages, target, chatId, addAnswer(piece)) : messages;
    case 'i':
      return isMessageId(target) && piece ? addText(messages, target, chatId, addStatus(piece)) : messages;
    case 't':
      return replaceAt(messages, named, addToolText(piece));
    case 'rc':
      return replaceAt(messages, named, addReport(piece));
    case 'rc_done': {
      const key = aText(event.report_key) ?? '';
      const name = aText(event.report_name) ?? '';
      return replaceAt(messages, named, message => ({
        actions: nameReportActions(message.actions ?? [], key, name),
        report_generating: false,
        report_key: key,
        report_name: name,
      }));
    }
    case 'query_message':
      return confirmQuestion(messages, fieldsOf(readMessage(value)), context);
    case 'response_message':
      return overlayAnswer(messages, fieldsOf(readMessage(value)), chatId);
    case 'stopped': {
      const position = findMessage(messages, target);
      if (messages[position]?.type === 'USER') return messages;
      return replaceAt(messages, position, () => ({thinking: false, type: 'CANCELLED'}));
    }
    case 'interrupt':
      return replaceAt(messages, named, message => ({
        interrupts: [...(message.interrupts ?? []), readInterrupt(event.v) ?? null],
      }));
    case 'credit': {
      const charged = isMessageId(value.message_id) ? value.message_id : context.currentMid;
      const position = findMessage(messages, charged);
      if (position < messages.length - CHARGED_MESSAGES) return messages;
      return replaceAt(messages, position, () => ({
        total_points: String(value.total_points ?? ''),
        points_details: readPointsDetails(value.points_details),
      }));
    }
    case 'bind':
      return replaceAt(messages, named, () => ({bind_needed: true}));
    case 'e':
      return refuseAnswer(messages, 'ERROR', target, piece, chatId);
    case 'violation':
      return refuseAnswer(messages, 'VIOLATION', target, piece, chatId);
    case 'inquirer_reply': {
      const position = findMessage(messages, target);
      const actions = messages[position]?.actions ?? [];
      if (actions.includes(INQUIRER_REPLY_ACTION)) return messages;
      return replaceAt(messages, position, () => ({actions: [...actions, INQUIRER_REPLY_ACTION]}));
    }
    case 'chat_card': {
      if (!isMessageId(event.mid) || !event.v) return messages;
      const card = buildChatCardFromSsePayload(event.v, event.cid ?? chatId, event.mid);
      return replaceAt(messages, named, message => ({actions: appendChatCardAction(message, card)}));
    }
    case 'chat_card_update':
      return Number.isFinite(Number(value.id ?? NaN))
        ? updateChatCard(messages, named, value, event, context)
        : messages;
    case 'company_basic': {
      if (!isMessageId(event.mid) || !event.v) return messages;
      const summary = buildCompanyBasicFromSsePayload(event.v, event.cid ?? chatId, event.mid);
      if (summary.id <= 0) return messages;
      return replaceAt(messages, named, message => ({actions: appendCompanyBasicAction(message, summary)}));
    }
    case 'tendata': {
      const records = Array.isArray(event.v)
        ? event.v.map(normalizeTendataRecord).filter(record => record !== null)
        : [];
      if (records.length === 0) return messages;
      return replaceAt(messages, named, message => ({actions: appendTendataRecords(message, records)}));
    }
    case 'title':
    case undefined:
      return messages;
  }
}

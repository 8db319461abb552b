import {CUSTOMER_REFRESH_COMPANIES_EVENT, CUSTOMER_REFRESH_COMPANY_BASIC_EVENT} from '@/core/constants';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {findMessageIndexByMid, getChatCardMetaFromActions} from '../actions/changeActions';
import {FINISHED_CARD_STATUS} from '../actions/messageActions';
import type {ChatId, ChatMessage} from '../types';
import {
  fieldsOf,
  isMessageId,
  type ChatStreamEvent,
  type KnownEvent,
  type StreamContext,
  type StreamEventType,
} from './applyStreamEvent';

const UNNAMED_CARD = '潜客列表';

const textOf = (value: unknown) => (value === null || value === undefined ? '' : String(value).trim());

function announceCardUpdate(event: ChatStreamEvent, chatId: ChatId, before: ChatMessage[]): void {
  const change = fieldsOf(event.v);
  const cardId = Number(change.id ?? NaN);
  if (!isMessageId(event.mid) || !Number.isFinite(cardId)) return;
  emitCrossPlatformEvent(CUSTOMER_REFRESH_COMPANIES_EVENT, {});

  const actions = before[findMessageIndexByMid(before, event.mid)]?.actions ?? [];
  const held = getChatCardMetaFromActions(actions, cardId);
  // The list opens once, when it becomes complete, and not with every later change.
  if (textOf(change.status) !== FINISHED_CARD_STATUS || held?.status === FINISHED_CARD_STATUS) return;
  emitCrossPlatformEvent('chat:chatCardSidebarOpen', {
    chatId: event.cid ?? chatId,
    chatCardId: cardId,
    chatCardName: textOf(change.title) || held?.title || UNNAMED_CARD,
  });
}

type Tell = (event: ChatStreamEvent, chatId: ChatId, before: ChatMessage[]) => void;

/**
 * What each kind of event gives to the log, and what it means to other parts of the app. Nothing is logged that comes
 * many times a second, or shows by itself.
 */
const KINDS: Readonly<Record<StreamEventType, {line?: string; tell?: Tell}>> = {
  query_message: {line: 'SSE ready event:'},
  response_message: {line: 'SSE response event:'},
  title: {
    tell({c_id: chatId, v}) {
      if (chatId && v) emitCrossPlatformEvent('chat:titleUpdated', {chatId, title: String(v)});
    },
  },
  i: {},
  f: {},
  t: {tell: ({mid}, chatId) => emitCrossPlatformEvent('chat:reportPreviewOpen', {chatId, mid})},
  rc: {},
  rc_done: {},
  chat_card: {
    tell({mid, v}, chatId) {
      if (!isMessageId(mid) || !v) return;
      emitCrossPlatformEvent(CUSTOMER_REFRESH_COMPANIES_EVENT, {});
      emitCrossPlatformEvent('chat:chatCardAdded', {chatId});
    },
  },
  chat_card_update: {tell: announceCardUpdate},
  company_basic: {
    tell({mid, v}) {
      const id = Number(fieldsOf(v).id);
      if (isMessageId(mid) && Number.isFinite(id) && id > 0)
        emitCrossPlatformEvent(CUSTOMER_REFRESH_COMPANY_BASIC_EVENT, {id});
    },
  },
  tendata: {},
  interrupt: {line: 'SSE interrupt event:'},
  inquirer_reply: {line: '[SSE] Inquirer reply event for mid:'},
  bind: {},
  credit: {},
  stopped: {line: 'SSE stop event:'},
  e: {line: '[SSE] Error event:'},
  violation: {line: '[SSE] Violation event:'},
};

/** Events come from outside, and may be of a kind that is newer than this version. */
export const isKnown = (event: ChatStreamEvent): event is KnownEvent =>
  event.type !== undefined && Object.hasOwn(KINDS, event.type);

export function announceStreamEvent(
  event: KnownEvent,
  {chatId, currentMid}: StreamContext,
  before: ChatMessage[],
): void {
  const {type, mid, v} = event;
  const {line, tell} = KINDS[type];
  // Ids alone are written: what the user asks and is told stays out of the log.
  if (line) console[type === 'e' ? 'error' : 'log'](line, {chatId, mid: mid ?? fieldsOf(v).id ?? currentMid});
  tell?.(event, chatId, before);
}

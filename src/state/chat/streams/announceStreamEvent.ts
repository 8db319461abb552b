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

/** What each kind of event means to other parts of the app. */
const NEWS: Readonly<Record<StreamEventType, Tell | null>> = {
  title({c_id: chatId, v}) {
    if (chatId && v) emitCrossPlatformEvent('chat:titleUpdated', {chatId, title: String(v)});
  },
  t: ({mid}, chatId) => emitCrossPlatformEvent('chat:reportPreviewOpen', {chatId, mid}),
  chat_card({mid, v}, chatId) {
    if (!isMessageId(mid) || !v) return;
    emitCrossPlatformEvent(CUSTOMER_REFRESH_COMPANIES_EVENT, {});
    emitCrossPlatformEvent('chat:chatCardAdded', {chatId});
  },
  chat_card_update: announceCardUpdate,
  company_basic({mid, v}) {
    const id = Number(fieldsOf(v).id);
    if (isMessageId(mid) && Number.isFinite(id) && id > 0)
      emitCrossPlatformEvent(CUSTOMER_REFRESH_COMPANY_BASIC_EVENT, {id});
  },
  query_message: null,
  response_message: null,
  i: null,
  f: null,
  rc: null,
  rc_done: null,
  tendata: null,
  interrupt: null,
  inquirer_reply: null,
  bind: null,
  credit: null,
  stopped: null,
  e: null,
  violation: null,
};

export const announceStreamEvent = (event: KnownEvent, chatId: ChatId, before: ChatMessage[]): void =>
  NEWS[event.type]?.(event, chatId, before);

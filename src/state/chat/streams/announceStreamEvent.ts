import {CUSTOMER_REFRESH_COMPANIES_EVENT, CUSTOMER_REFRESH_COMPANY_BASIC_EVENT} from '@/core/constants';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {findMessageIndexByMid, getChatCardMetaFromActions} from '../actions/changeActions';
import {FINISHED_CARD_STATUS} from '../actions/messageActions';
import type {ChatId, ChatMessage} from '../types';
import {fieldsOf, isMessageId, type ChatStreamEvent} from './applyStreamEvent';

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

/** Tells other parts of the app what an event of the answer stream means to them. */
export function announceStreamEvent(event: ChatStreamEvent, chatId: ChatId, before: ChatMessage[]): void {
  switch (event.type) {
    case 'title':
      if (event.c_id && event.v) {
        emitCrossPlatformEvent('chat:titleUpdated', {chatId: event.c_id, title: String(event.v)});
      }
      return;
    case 't':
      emitCrossPlatformEvent('chat:reportPreviewOpen', {chatId, mid: event.mid});
      return;
    case 'chat_card':
      if (!isMessageId(event.mid) || !event.v) return;
      emitCrossPlatformEvent(CUSTOMER_REFRESH_COMPANIES_EVENT, {});
      emitCrossPlatformEvent('chat:chatCardAdded', {chatId});
      return;
    case 'chat_card_update':
      announceCardUpdate(event, chatId, before);
      return;
    case 'company_basic': {
      const id = Number(fieldsOf(event.v).id);
      if (isMessageId(event.mid) && Number.isFinite(id) && id > 0) {
        emitCrossPlatformEvent(CUSTOMER_REFRESH_COMPANY_BASIC_EVENT, {id});
      }
    }
  }
}

import type {ChatId, MessageId} from '../types';
import {fieldsOf, type ChatStreamEvent} from './applyStreamEvent';

const LOG_LINES = new Map([
  ['query_message', 'SSE ready event:'],
  ['response_message', 'SSE response event:'],
  ['stopped', 'SSE stop event:'],
  ['interrupt', 'SSE interrupt event:'],
  ['violation', '[SSE] Violation event:'],
  ['inquirer_reply', '[SSE] Inquirer reply event for mid:'],
]);

const QUIET_TYPES = new Set([
  'title',
  'credit',
  'bind',
  'rc_done',
  'chat_card',
  'chat_card_update',
  'company_basic',
  'tendata',
]);

/** For every event but a piece of text. Ids alone are written: what the user asks and is told stays out of the log. */
export function logStreamEvent(
  {type = '', mid, v}: ChatStreamEvent,
  chatId: ChatId,
  currentMid: MessageId | null,
): void {
  if (QUIET_TYPES.has(type)) return;
  const ids = {chatId, mid: mid ?? fieldsOf(v).id ?? currentMid};
  if (type === 'e') console.error('[SSE] Error event:', ids);
  else if (LOG_LINES.has(type)) console.log(LOG_LINES.get(type), ids);
  else console.log('[SSE] Unknown event type:', type, ids);
}

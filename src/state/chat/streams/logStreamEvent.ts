import type {ChatId, MessageId} from '../types';
import {fieldsOf, type ChatStreamEvent, type KnownEvent, type StreamEventType} from './applyStreamEvent';

/** Nothing for what comes many times a second, or shows by itself. */
const LOG_LINES: Readonly<Record<StreamEventType, string | null>> = {
  query_message: 'SSE ready event:',
  response_message: 'SSE response event:',
  stopped: 'SSE stop event:',
  interrupt: 'SSE interrupt event:',
  violation: '[SSE] Violation event:',
  inquirer_reply: '[SSE] Inquirer reply event for mid:',
  e: '[SSE] Error event:',
  i: null,
  f: null,
  t: null,
  rc: null,
  rc_done: null,
  title: null,
  credit: null,
  bind: null,
  chat_card: null,
  chat_card_update: null,
  company_basic: null,
  tendata: null,
};

/** Events come from outside, and may be of a kind that is newer than this version. */
export const isKnown = (event: ChatStreamEvent): event is KnownEvent =>
  event.type !== undefined && Object.hasOwn(LOG_LINES, event.type);

/** Ids alone are written: what the user asks and is told stays out of the log. */
export function logStreamEvent(
  {type, mid, v}: KnownEvent,
  chatId: ChatId,
  currentMid: MessageId | null,
): void {
  const line = LOG_LINES[type];
  if (line) console[type === 'e' ? 'error' : 'log'](line, {chatId, mid: mid ?? fieldsOf(v).id ?? currentMid});
}

import {isSameId} from '@/core/ids';
import type {ChatMessage, MessageId} from '@/state/chat/types';
import type {InquirerListItem} from '../inquiries/types';
import type {Conversation} from '../types';

export const linkedNotice = (name = '') => `已将当前对话关联到与 ${name} 的 TM 对话`;
export const unlinkedNotice = (name = '') => `已解除当前对话与 ${name} 的 TM 对话的关联`;

/** What stands in a notice in place of the name. */
function nameIn({type, message = ''}: ChatMessage, noticeOf: (name: string) => string): string | undefined {
  const [start = '', end = ''] = noticeOf('\n').split('\n');
  const isNotice = type === 'NOTIFICATION' && message.startsWith(start) && message.endsWith(end);
  return isNotice ? message.slice(start.length, -end.length) : undefined;
}

interface Surroundings {
  messages: readonly ChatMessage[];
  chat: Conversation | null;
  listed: readonly InquirerListItem[];
}

/**
 * The buyer for whom an answer was written: the chat can be about another one by now. Nothing where nobody can tell, for
 * a price must not reach the wrong one.
 */
export function buyerOfAnswer(
  answerId: MessageId,
  {messages, chat, listed}: Surroundings,
): string | undefined {
  const place = messages.findIndex(({id}) => isSameId(id, answerId));
  const before = messages.slice(0, Math.max(place, 0));
  const asked = before.findLast(({type}) => type === 'USER')?.ali_inquirer_id;
  if (asked) return asked;

  // It was asked on another device. But the chat tells of each change.
  const isChange = (message: ChatMessage) =>
    [linkedNotice, unlinkedNotice].some(notice => nameIn(message, notice) !== undefined);
  const next = place < 0 ? undefined : messages.slice(place + 1).find(isChange);
  if (!next) return chat?.ali_inquirer_id ?? undefined;
  const last = before.findLast(isChange);
  const name = nameIn(next, unlinkedNotice) ?? (last && nameIn(last, linkedNotice));
  const [found, ...others] = listed.filter(row => name && row.inquirer_name === name);
  return others.length === 0 ? (found?.ali_inquirer_id ?? undefined) : undefined;
}

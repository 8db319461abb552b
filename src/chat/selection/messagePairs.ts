import {ANSWER_TYPES} from '@/state/chat/messages/messageRecords';
import type {ChatMessage} from '@/state/chat/types';

const NO_PAIR = '-1';

/**
 * The message that is deleted together with this one: a question takes its own answer along, an answer its
 * question, and everything else stands alone. The messages are given oldest first.
 */
export function findPairMessageId(messages: readonly ChatMessage[], messageId: string): string {
  const place = messages.findIndex(({id}) => String(id) === messageId);
  const message = messages[place];
  if (!message) return NO_PAIR;
  const isQuestion = message.type === 'USER';
  const neighbour =
    isQuestion || ANSWER_TYPES.has(message.type) ? messages[place + (isQuestion ? 1 : -1)] : undefined;
  const isPair = neighbour && (isQuestion ? ANSWER_TYPES.has(neighbour.type) : neighbour.type === 'USER');
  return isPair ? String(neighbour.id) : NO_PAIR;
}

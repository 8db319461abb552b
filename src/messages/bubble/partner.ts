import type {ChatMessage} from '@/state/chat/types';
import type {ChatMessageBubbleProps} from './props';

type Place = Pick<ChatMessageBubbleProps, 'message' | 'messageIndex' | 'messageList'>;

/** A question's answer, or an answer's question, when the two stand side by side. */
function findPartner({message, messageIndex, messageList}: Place): ChatMessage | undefined {
  if (!messageList || typeof messageIndex !== 'number') return undefined;
  const [place, type] = message.type === 'USER' ? [messageIndex - 1, 'SYSTEM'] : [messageIndex + 1, 'USER'];
  if (message.type !== 'USER' && message.type !== 'SYSTEM') return undefined;
  const neighbour = messageList[place];
  return neighbour?.type === type ? neighbour : undefined;
}

/** The message's own id and its partner's: what one press selects. Nothing for what the server does not know yet. */
export function pairOf(place: Place): number[] {
  const ids = [place.message.id, findPartner(place)?.id].map(id => Number(id ?? NaN));
  return Number.isFinite(ids[0]) ? ids.filter(Number.isFinite) : [];
}

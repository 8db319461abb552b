import type {ChatMessage} from '@/state/chat/types';

/** A message as others see it: what the choices of its questions cost concerns its owner alone. */
export function withoutPrices(message: ChatMessage): ChatMessage {
  if (!message.interrupts?.some(question => question?.options)) return message;
  const interrupts = message.interrupts.map(
    question =>
      question && {...question, options: question.options?.map(option => option && {...option, credit: 0})},
  );
  return {...message, interrupts};
}

import {isSameId} from '@/core/ids';
import {useChatStore} from '@/state/chat/ChatContext';
import type {ChatMessage} from '@/state/chat/types';
import type {ChatMessageBubbleProps} from '../bubble/props';

const isQuestion = ({type, message}: ChatMessage) => type === 'USER' && !!message;

/** The question that led to a message: itself, or the nearest one before it that has a text. */
function questionOf(message: ChatMessage, readMessages: () => ChatMessage[]): ChatMessage | undefined {
  if (message.type === 'USER') return isQuestion(message) ? message : undefined;
  const messages = readMessages();
  const place = messages.findIndex(({id}) => isSameId(id, message.id));
  return messages.slice(0, Math.max(place, 0)).findLast(isQuestion);
}

/** Puts the question back into the composer, to be changed and sent again. Nothing is sent. */
export function useRetry(message: ChatMessage, onSetMessages: ChatMessageBubbleProps['onSetMessages']) {
  const chats = useChatStore();
  return () => {
    const question = questionOf(message, () => {
      let messages: ChatMessage[] = [];
      onSetMessages?.(current => (messages = current));
      return messages;
    });
    if (!question) return;
    chats.getState().enqueueComposerIntent({
      quotes: question.quotes ?? [],
      files: question.files,
      targetConversationId: question.chat_id,
      forceNewChat: false,
      presetChatInput: question.message,
      isAskedAgain: true,
    });
  };
}

import {rateMessage, type MessageRating} from '@/api/messages';
import {isSameId} from '@/core/ids';
import {useChatStore} from '@/state/chat/ChatContext';
import type {ChatMessage} from '@/state/chat/types';
import {useWorkspaceStore} from '@/state/workspace/NavigationContext';
import type {ChatMessageBubbleProps} from '../bubble/props';
import {useRating, type SendRating} from './useRating';

/** Rates an answer. */
export function useFeedback(
  {id, chat_id}: ChatMessage,
  onSetMessages: ChatMessageBubbleProps['onSetMessages'],
) {
  const chats = useChatStore();
  const workspace = useWorkspaceStore();
  const isAdmin = () => workspace.getState().isAdmin;

  const send: SendRating = async (type, tag, description) => {
    if (isAdmin() || !chat_id || !id) return undefined;
    const result = await rateMessage({
      message_id: Number(id),
      type,
      tag,
      ...(description !== undefined && {description}),
    });
    if (!result.success) return result;

    const withRating = (messages: ChatMessage[]) =>
      messages.map(message =>
        isSameId(message.id, id) && message.feedback_type !== type
          ? {...message, feedback_type: type}
          : message,
      );
    onSetMessages?.(withRating);
    chats.getState().setMessages(chat_id, withRating);
    return result;
  };

  const rating = useRating(send, `message.${id}`);
  return {
    ...rating,
    handleOpenFeedbackModal(type: MessageRating) {
      if (!isAdmin()) rating.handleOpenFeedbackModal(type);
    },
  };
}

import {rateMessage} from '@/api/messages';
import {isSameId} from '@/core/ids';
import {useChatStore} from '@/state/chat/ChatContext';
import type {ChatMessage} from '@/state/chat/types';
import {useWorkspaceStore} from '@/state/workspace/NavigationContext';
import type {ChatMessageBubbleProps} from '../bubble/props';
import type {SendRating} from './useRating';

/** Gives the function that rates an answer. The rating shows at once, and goes again when it is refused. */
export function useSendRating(
  {id, chat_id, feedback_type: before}: ChatMessage,
  onSetMessages: ChatMessageBubbleProps['onSetMessages'],
): SendRating {
  const chats = useChatStore();
  const workspace = useWorkspaceStore();

  return async (type, tag, description) => {
    if (workspace.getState().isAdmin || !chat_id || !id) return undefined;
    const change = (from: ChatMessage['feedback_type'], to: ChatMessage['feedback_type']) => {
      const withRating = (messages: ChatMessage[]) =>
        messages.map(message =>
          isSameId(message.id, id) && message.feedback_type === from
            ? {...message, feedback_type: to}
            : message,
        );
      onSetMessages?.(withRating);
      chats.getState().setMessages(chat_id, withRating);
    };
    change(before, type);
    const result = await rateMessage({
      message_id: Number(id),
      type,
      tag,
      ...(description !== undefined && {description}),
    });
    if (!result.success) change(type, before);
    return result;
  };
}

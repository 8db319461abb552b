import {useCallback, useState} from 'react';
import {rateMessage, type MessageRating, type RatingTag} from '@/api/messages';
import {useChatContext} from '@/chat/ChatProvider';
import type {ChatMessage} from '@/chat/types';
import {showToast} from '@/core/toast';
import {useNavigationContext} from '@/workspace/NavigationProvider';
import type {ChatMessageBubbleProps} from '../bubble/props';

const FAILED = '提交失败';

const EMPTY_SHEET = {
  isOpen: false,
  type: 'DISLIKE' as MessageRating,
  tag: null as RatingTag | null,
  text: '',
};

/** Rates an answer: a like at once, a dislike through a sheet that asks for the reason. */
export function useFeedback(
  {id, chat_id}: ChatMessage,
  onSetMessages: ChatMessageBubbleProps['onSetMessages'],
) {
  const setMessages = useChatContext(chat => chat.setMessages);
  const isAdmin = useNavigationContext(workspace => workspace.isAdmin);
  const [sheet, setSheet] = useState(EMPTY_SHEET);
  const [isBusy, setIsBusy] = useState(false);

  /** Gives the result, or nothing where there is nobody or nothing to rate. */
  async function rate(type: MessageRating, tag: RatingTag, description?: string) {
    if (isAdmin || !chat_id || !id) return undefined;
    setIsBusy(true);
    const result = await rateMessage({
      message_id: Number(id),
      type,
      tag,
      ...(description !== undefined && {description}),
    });
    setIsBusy(false);
    if (!result.success) return result;

    const withRating = (messages: ChatMessage[]) =>
      messages.map(message =>
        String(message.id) === String(id) && message.feedback_type !== type
          ? {...message, feedback_type: type}
          : message,
      );
    onSetMessages?.(withRating);
    setMessages(chat_id, withRating);
    return result;
  }

  const handleCloseFeedbackModal = useCallback(() => setSheet(EMPTY_SHEET), []);

  return {
    sheet,
    isBusy,
    setTag: (tag: RatingTag) => setSheet(old => ({...old, tag})),
    setText: (text: string) => setSheet(old => ({...old, text})),
    handleSubmitLikeFeedback: () => void rate('LIKE', 'OTHER'),
    handleOpenFeedbackModal(type: MessageRating) {
      if (!isAdmin) setSheet({...EMPTY_SHEET, isOpen: true, type});
    },
    handleCloseFeedbackModal,
    async handleSubmitFeedback() {
      if (!sheet.tag || isBusy) return;
      const result = await rate(sheet.type, sheet.tag, sheet.text);
      if (result?.success) handleCloseFeedbackModal();
      // Without an answer there is only the network's own wording.
      else if (result) showToast((!result.noAnswer && result.error) || FAILED, 'error');
    },
  };
}

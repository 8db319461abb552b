import {useState} from 'react';
import {refusalText} from '@/core/request/failureText';
import {useChatStore} from '@/state/chat/ChatContext';
import {putBack} from '@/core/putBack';
import type {ChatMessage} from '@/state/chat/types';
import {showDialog} from '@/device/dialog';
import type {ChatMessageBubbleProps} from '../bubble/props';

const NO_PARTNER = '-1';

/** Asks whether to delete a message together with its question or answer, and does it. */
export function useDeletion({
  message,
  onSetMessages,
  onFindPairMessageIds,
}: Pick<ChatMessageBubbleProps, 'message' | 'onSetMessages' | 'onFindPairMessageIds'>) {
  const chats = useChatStore();
  const [isAsking, setIsAsking] = useState(true);

  return {
    isAsking,
    cancel: () => setIsAsking(false),
    async handleConfirmDelete() {
      const {id, chat_id, type} = message;
      if (!chat_id || !id) return;
      const partner = onFindPairMessageIds?.(String(id), type) || NO_PARTNER;
      const ids = [String(id), ...(partner === NO_PARTNER ? [] : [partner])];

      const deletion = chats.getState().deleteMessages(chat_id, ids);
      // The window may show a choice of messages instead of the chat itself.
      let before: ChatMessage[] = [];
      onSetMessages?.(messages => {
        before = messages;
        return messages.filter(({id}) => !ids.includes(String(id)));
      });
      setIsAsking(false);

      const {success, error} = await deletion;
      if (success) return;
      console.error('Failed to delete message', error);
      onSetMessages?.(messages => putBack(messages, before, ids));
      showDialog('删除失败', refusalText(error, '请稍后重试'));
    },
  };
}

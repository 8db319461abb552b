import {useState} from 'react';
import {deleteMessages} from '@/api/messages';
import {useChatStore} from '@/state/chat/ChatProvider';
import type {ChatMessage} from '@/state/chat/types';
import {showDialog} from '@/device/dialog';
import type {ChatMessageBubbleProps} from '../bubble/props';

const NO_PARTNER = '-1';

/** Deletes a message together with its question or answer, after asking. */
export function useDeletion({
  message,
  onSetMessages,
  onFindPairMessageIds,
}: Pick<ChatMessageBubbleProps, 'message' | 'onSetMessages' | 'onFindPairMessageIds'>) {
  const chats = useChatStore();
  const [isAsking, setIsAsking] = useState(false);

  return {
    isAsking,
    handleDeleteMessage: () => setIsAsking(true),
    cancel: () => setIsAsking(false),
    async handleConfirmDelete() {
      const {id, chat_id, type} = message;
      if (!chat_id || !id) return;
      const {setMessages, saveToStorage} = chats.getState();
      const partner = onFindPairMessageIds?.(String(id), type) || NO_PARTNER;
      const ids = [String(id), ...(partner === NO_PARTNER ? [] : [partner])];

      // The screen does not wait for the server; the copy on the device does.
      const withoutThem = (messages: ChatMessage[]) => messages.filter(({id}) => !ids.includes(String(id)));
      onSetMessages?.(withoutThem);
      setMessages(chat_id, withoutThem);
      setIsAsking(false);

      const {success, error, noAnswer} = await deleteMessages(chat_id, ids);
      if (success) {
        saveToStorage(chat_id);
        return;
      }
      console.error('Failed to delete message', error);
      showDialog('删除失败', (!noAnswer && error) || '请稍后重试');
    },
  };
}

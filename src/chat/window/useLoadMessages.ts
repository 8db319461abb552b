import {useEffect, useState} from 'react';
import {useToast} from '@/core/toast';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useChatContext} from '@/state/chat/ChatProvider';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import {useChatSource} from '@/state/chat/messages/messageSource';
import type {ChatId} from '@/state/chat/types';
import {useIsEmptyChat} from '@/state/chat/messages/useChatMessages';

/** Who only passes a chat on the way to another one asks for nothing. */
const SETTLE_MS = 50;

/** Brings the open chat's messages into memory, or has them checked. Tells whether there is nothing to show yet. */
export function useLoadMessages(chatId: ChatId, isAuthed: boolean): boolean {
  const getMessages = useChatContext(chat => chat.getMessages);
  const isCreating = useNavigationContext(workspace => workspace.creatingNewChat);
  const {showError} = useToast();
  const isEmpty = useIsEmptyChat(useChatSource(chatId));
  const [answeredId, setAnsweredId] = useState<ChatId>();

  // The first question of a chat that was created this moment is here before the server can list it.
  const isWanted = isAuthed && isCreatedChat(chatId) && (isEmpty || !isCreating);
  useEffect(() => {
    if (!isWanted) return;
    let isCurrent = true;
    const timer = setTimeout(async () => {
      try {
        await getMessages(chatId);
      } catch (error) {
        console.error('Error loading messages:', error);
        if (isCurrent) showError('加载消息失败');
      }
      if (isCurrent) setAnsweredId(chatId);
    }, SETTLE_MS);
    return () => {
      isCurrent = false;
      clearTimeout(timer);
      setAnsweredId(undefined);
    };
  }, [chatId, getMessages, isWanted, showError]);

  return isWanted && isEmpty && answeredId !== chatId;
}

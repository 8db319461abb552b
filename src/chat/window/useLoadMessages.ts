import {useCallback, useEffect, useEffectEvent, useState} from 'react';
import {isMissing} from '@/api/results';
import type {LoadPhase} from '@/core/loadPhase';
import {useIsInFront} from '@/navigation/useIsInFront';
import {tellGone} from '@/state/freshness/tellRefusal';
import {newChatPlaceholder} from '@/state/workspace/chats/conversations';
import {isForeignChat} from '@/state/workspace/chats/isForeignChat';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import {useChatContext} from '@/state/chat/ChatProvider';
import {forgetDeletedElsewhere, isGone} from '@/state/chat/chatStore';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import {useChatSource} from '@/state/chat/messages/messageSource';
import type {ChatId} from '@/state/chat/types';
import {useIsEmptyChat} from '@/state/chat/messages/useChatMessages';

/** Who only passes a chat on the way to another one asks for nothing. */
const SETTLE_MS = 50;

export interface MessagesLoad {
  phase: LoadPhase;
  retry: () => unknown;
}

/** Brings the open chat's messages into memory, or has them checked. What is held counts as read. */
export function useLoadMessages(chatId: ChatId, isAuthed: boolean): MessagesLoad {
  const getMessages = useChatContext(chat => chat.getMessages);
  const readHeldMessages = useChatContext(chat => chat.readHeldMessages);
  const store = useWorkspaceStore();
  const isCreating = useNavigationContext(workspace => workspace.creatingNewChat);
  const isEmpty = useIsEmptyChat(useChatSource(chatId));
  const [ended, setEnded] = useState<{chatId: ChatId; phase: LoadPhase}>();

  const load = useCallback(async () => {
    try {
      await getMessages(chatId);
      setEnded({chatId, phase: 'read'});
    } catch (error) {
      console.error('Error loading messages:', error);
      if (isMissing(error)) forgetDeletedElsewhere(chatId);
      setEnded({chatId, phase: 'failed'});
    }
  }, [chatId, getMessages]);

  // The first question of a chat that was created this moment is here before the server can list it.
  const isWanted = isAuthed && isCreatedChat(chatId) && (isEmpty || !isCreating);
  useEffect(() => {
    if (!isWanted) return;
    void readHeldMessages(chatId);
    const timer = setTimeout(() => void load(), SETTLE_MS);
    return () => {
      clearTimeout(timer);
      setEnded(undefined);
    };
  }, [chatId, isWanted, load, readHeldMessages]);

  const own = ended?.chatId === chatId ? ended : undefined;

  // Whoever comes back to a chat that is gone hears it once, and stands in a new one.
  const isInFront = useIsInFront();
  const isLost = isInFront && isWanted && isEmpty && isGone(chatId);
  const closeLost = useEffectEvent(() => {
    const workspace = store.getState();
    const isForeign = isForeignChat(workspace);
    workspace.onConversationSelect(newChatPlaceholder());
    tellGone('对话', !isForeign);
  });
  useEffect(() => {
    if (isLost) closeLost();
  }, [isLost]);

  if (!isWanted || !isEmpty) return {phase: 'read', retry: load};
  return {phase: own?.phase ?? 'unread', retry: load};
}

import {useCallback, useEffect, useState} from 'react';
import {isMissing} from '@/api/results';
import type {LoadPhase} from '@/core/loadPhase';
import {keepFresh} from '@/state/freshness/freshness';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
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
  /** The server knows no such chat any more. */
  isGone?: boolean;
  retry: () => unknown;
}

/** Brings the open chat's messages into memory, or has them checked. What is held counts as read. */
export function useLoadMessages(chatId: ChatId, isAuthed: boolean): MessagesLoad {
  const getMessages = useChatContext(chat => chat.getMessages);
  const readHeldMessages = useChatContext(chat => chat.readHeldMessages);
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
  const hasFailed = isEmpty && own?.phase === 'failed';
  useEffect(() => (hasFailed ? keepFresh('failedLoads', load) : undefined), [hasFailed, load]);

  if (!isWanted || !isEmpty) return {phase: 'read', retry: load};
  // It may have been deleted on another device while it was open here.
  if (isGone(chatId)) return {phase: 'failed', isGone: true, retry: load};
  return {phase: own?.phase ?? 'unread', retry: load};
}

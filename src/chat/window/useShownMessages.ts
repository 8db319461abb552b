import {useEffect, useMemo, useState} from 'react';
import {showToast} from '@/core/toast';
import {useChatContext} from '@/state/chat/ChatProvider';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import {createFixedSource, useChatSource, type MessageSource} from '@/state/chat/messages/messageSource';
import type {ChatId, ChatMessage, ChatMode} from '@/state/chat/types';
import {useSharingContext} from '@/state/sharing/SharingContext';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useLoadMessages} from './useLoadMessages';

interface ShownMessages {
  source: MessageSource;
  /** Another one for each thing that the window can show. */
  identity: string;
  /** There is nothing to show yet. */
  isLoading: boolean;
}

/** What the window shows: a share, a favourite, or else the selected chat. */
export function useShownMessages(chatId: ChatId, isAuthed: boolean, mode: ChatMode): ShownMessages {
  const isShared = mode === 'sharing';
  const shared = useSharingContext(sharing => (isShared ? sharing.groupMessages : undefined));
  const sharedSource = useMemo(() => shared && createFixedSource(shared), [shared]);
  const groupId = useNavigationContext(({isFavoriteMode, selectedGroupId}) =>
    isFavoriteMode && !isShared && isAuthed && isCreatedChat(chatId) ? selectedGroupId : null,
  );
  const favorite = useFavorite(chatId, groupId);
  const chatSource = useChatSource(chatId);
  const isChatLoading = useLoadMessages(chatId, isAuthed && !isShared && !favorite);

  if (sharedSource) return {source: sharedSource, identity: 'share', isLoading: false};
  return favorite ?? {source: chatSource, identity: `chat-${chatId}`, isLoading: isChatLoading};
}

const NO_MESSAGES = createFixedSource([]);

/** The messages of a favourite. They never pass through the chat's own list, which they would replace. */
function useFavorite(chatId: ChatId, groupId: number | null): ShownMessages | undefined {
  const getMessages = useChatContext(chat => chat.getMessages);
  const [loaded, setLoaded] = useState<{groupId: number; source: MessageSource}>();

  useEffect(() => {
    if (!groupId) return;
    let isCurrent = true;
    const show = (messages: ChatMessage[]) =>
      isCurrent && setLoaded({groupId, source: createFixedSource(messages)});
    getMessages(chatId, true, groupId).then(show, (error: unknown) => {
      console.error('Error loading messages:', error);
      if (isCurrent) showToast('加载消息失败', 'error');
      show([]);
    });
    return () => {
      isCurrent = false;
      setLoaded(undefined);
    };
  }, [chatId, getMessages, groupId]);

  if (!groupId) return undefined;
  const source = loaded?.groupId === groupId ? loaded.source : undefined;
  return {source: source ?? NO_MESSAGES, identity: `favorite-${groupId}`, isLoading: !source};
}

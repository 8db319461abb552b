import {useEffect, useState} from 'react';
import {takeAnswer} from '@/core/questions';
import {useChatContext} from '@/state/chat/ChatProvider';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import {createFixedSource, useChatSource, type MessageSource} from '@/state/chat/messages/messageSource';
import type {ChatId} from '@/state/chat/types';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useLoadMessages, type MessagesLoad} from './useLoadMessages';

interface ShownMessages {
  source: MessageSource;
  /** Another one for each thing that the window can show. */
  identity: string;
  load: MessagesLoad;
}

/** What the window shows: a favourite, or else the selected chat. */
export function useShownMessages(chatId: ChatId, isAuthed: boolean): ShownMessages {
  const groupId = useNavigationContext(({isFavoriteMode, selectedGroupId}) =>
    isFavoriteMode && isAuthed && isCreatedChat(chatId) ? selectedGroupId : null,
  );
  const favorite = useFavorite(chatId, groupId);
  const chatSource = useChatSource(chatId);
  const load = useLoadMessages(chatId, isAuthed && !favorite);

  return favorite ?? {source: chatSource, identity: `chat-${chatId}`, load};
}

const NO_MESSAGES = createFixedSource([]);

/** The messages of a favourite. They never pass through the chat's own list, which they would replace. */
function useFavorite(chatId: ChatId, groupId: number | null): ShownMessages | undefined {
  const getMessages = useChatContext(chat => chat.getMessages);
  const [loaded, setLoaded] = useState<{groupId: number; source?: MessageSource}>();

  const [attempt, setAttempt] = useState(0);

  useEffect(() => {
    if (!groupId) return;
    const drop = takeAnswer(
      getMessages(chatId, true, groupId),
      messages => setLoaded({groupId, source: createFixedSource(messages)}),
      error => {
        console.error('Error loading messages:', error);
        setLoaded({groupId});
      },
    );
    return () => {
      drop();
      setLoaded(undefined);
    };
  }, [attempt, chatId, getMessages, groupId]);

  if (!groupId) return undefined;
  const own = loaded?.groupId === groupId ? loaded : undefined;
  const phase = !own ? 'unread' : own.source ? 'read' : 'failed';
  return {
    source: own?.source ?? NO_MESSAGES,
    identity: `favorite-${groupId}`,
    load: {phase, retry: () => setAttempt(attempt + 1)},
  };
}

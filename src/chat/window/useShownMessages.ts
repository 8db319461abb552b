import {useMemo} from 'react';
import {useAnswer} from '@/core/useAnswer';
import {useChatContext} from '@/state/chat/ChatProvider';
import {checkOpenChats} from '@/state/chat/chatStore';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import {createFixedSource, useChatSource, type MessageSource} from '@/state/chat/messages/messageSource';
import type {ChatId} from '@/state/chat/types';
import {isForeignChat} from '@/state/workspace/chats/isForeignChat';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useLoadMessages, type MessagesLoad} from './useLoadMessages';

interface ShownMessages {
  source: MessageSource;
  /** Names the chat or the favourite that is shown. */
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
  // The composer follows the stream, and stands only where the user may.
  const hasNoStream = useNavigationContext(workspace => isForeignChat(workspace) && !workspace.isAdmin);
  const source = useMemo(
    () => (hasNoStream ? {...chatSource, readAgain: () => checkOpenChats(chatId)} : chatSource),
    [chatId, chatSource, hasNoStream],
  );

  return favorite ?? {source, identity: `chat-${chatId}`, load};
}

const NO_MESSAGES = createFixedSource([]);

/** The messages of a favourite. They never pass through the chat's own list, which they would replace. */
function useFavorite(chatId: ChatId, groupId: number | null): ShownMessages | undefined {
  const getMessages = useChatContext(chat => chat.getMessages);
  const {
    data: source = NO_MESSAGES,
    phase,
    readAgain: retry,
  } = useAnswer(
    `${chatId} ${groupId}`,
    groupId ? async () => createFixedSource(await getMessages(chatId, true, groupId)) : undefined,
    'Error loading messages:',
  );
  return groupId ? {source, identity: `favorite-${groupId}`, load: {phase, retry}} : undefined;
}

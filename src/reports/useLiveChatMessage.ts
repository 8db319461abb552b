import {useCallback} from 'react';
import {isSameId} from '@/core/ids';
import {isPresent} from '@/core/readers';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import type {ChatId, ChatMessage, MessageId} from '@/state/chat/types';
import {useChatMessages} from '@/state/chat/messages/useChatMessages';

const NO_CHAT = -1;

/** The present record of a message, or the given one where there is none to follow. */
export function useLiveChatMessage(
  chatId: ChatId | null | undefined,
  messageId: MessageId | null | undefined,
  fallbackMessage: ChatMessage | null,
): ChatMessage | null {
  const isFollowed = isCreatedChat(chatId) && isPresent(messageId);
  const find = useCallback(
    (messages: ChatMessage[]) =>
      isFollowed ? messages.findLast(({id}) => isSameId(id, messageId)) : undefined,
    [isFollowed, messageId],
  );
  return useChatMessages(isFollowed ? chatId : NO_CHAT, find) ?? fallbackMessage;
}

import {isSameId} from '@/core/ids';
import type {ChatId} from '@/state/chat/types';

/** An event that names no chat is for the open one, and a window without a chat takes all. */
export const isOfOtherChat = (event: {chatId?: ChatId | null}, chatId: ChatId | undefined) =>
  (event.chatId ?? undefined) !== undefined && chatId !== undefined && !isSameId(event.chatId, chatId);

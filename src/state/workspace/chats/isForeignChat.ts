import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import type {NavigationContext} from '../NavigationContext';

/** The selected chat is known to be somebody else's, and can only be read. */
export const isForeignChat = ({selectedConversation: chat, ownUserId}: NavigationContext): boolean =>
  Boolean(isCreatedChat(chat?.id) && chat?.user_id && ownUserId && chat.user_id !== ownUserId);

/** Nothing can be asked in the selected chat: it is there to be read, or its messages are being picked. */
export const isChatClosed = (workspace: NavigationContext): boolean =>
  workspace.isAdmin || workspace.isFavoriteMode || workspace.chatFavoriteMode || isForeignChat(workspace);

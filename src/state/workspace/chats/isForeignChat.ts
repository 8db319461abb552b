import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import type {NavigationContext} from '../NavigationContext';

/** The selected chat is known to be somebody else's, and can only be read. */
export const isForeignChat = ({selectedConversation: chat, ownUserId}: NavigationContext): boolean =>
  Boolean(isCreatedChat(chat?.id) && chat.user_id && ownUserId && chat.user_id !== ownUserId);

/** Nothing can be asked in the selected chat. The platform's staff only look on, wherever they are. */
export const isChatClosed = (workspace: NavigationContext): boolean =>
  workspace.isAdmin || isForeignChat(workspace);

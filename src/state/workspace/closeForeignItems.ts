import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import {newChatPlaceholder} from './chats/conversations';
import type {NavigationContext} from './NavigationContext';

/** Closes the chat and the file of everybody but one, who is the user himself by default. Tells whether one was open. */
export function closeForeignItems(workspace: NavigationContext, owner = workspace.ownUserId): boolean {
  const {ownUserId, selectedConversation: chat, selectedFile: file} = workspace;
  const isChatOpen = isCreatedChat(chat?.id) && (chat.user_id || ownUserId) !== owner;
  const isFileOpen = file !== null && (file.user_id || ownUserId) !== owner;
  if (isChatOpen) workspace.onConversationSelect(newChatPlaceholder());
  if (isFileOpen) workspace.onFileSelect(null);
  return isChatOpen || isFileOpen;
}

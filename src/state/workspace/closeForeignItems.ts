import {newChatPlaceholder} from './chats/conversations';
import {isForeignChat} from './chats/isForeignChat';
import type {NavigationContext} from './NavigationContext';

/** Closes the chat and the file of somebody else. Tells whether one was open. */
export function closeForeignItems(workspace: NavigationContext): boolean {
  const {ownUserId, selectedFile, onConversationSelect, onFileSelect} = workspace;
  const isChatOpen = isForeignChat(workspace);
  const isFileOpen = Boolean(selectedFile?.user_id) && selectedFile?.user_id !== ownUserId;
  if (isChatOpen) onConversationSelect(newChatPlaceholder());
  if (isFileOpen) onFileSelect(null);
  return isChatOpen || isFileOpen;
}

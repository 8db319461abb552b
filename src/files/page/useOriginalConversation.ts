import {isSameId} from '@/core/ids';
import type {MobileNavigation} from '@/navigation/navigate';
import {useOpenChat} from '@/state/destinations/useOpenChat';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {FileItem} from '@/state/workspace/types';

/** Opens the chat that the file comes from, if it is among the user's chats. The function tells whether it is. */
export function useOriginalConversation(file: FileItem | null, navigation?: MobileNavigation) {
  const openChat = useOpenChat(navigation);
  const conversations = useNavigationContext(workspace => workspace.conversations);
  const selectConversation = useNavigationContext(workspace => workspace.onConversationSelect);

  return () => {
    const conversation = conversations.find(({id}) => isSameId(id, file?.chat_id));
    if (!conversation) return false;
    selectConversation(conversation);
    openChat();
    return true;
  };
}

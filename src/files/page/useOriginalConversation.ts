import type {MobileNavigation} from '@/navigation/navigate';
import {useOpenChatById} from '@/state/destinations/useOpenChatById';
import type {FileItem} from '@/state/workspace/types';

/** Opens the chat that the file comes from. The function tells whether there still is one. */
export function useOriginalConversation(file: FileItem | null, navigation?: MobileNavigation) {
  const openChat = useOpenChatById(navigation);
  return async (): Promise<boolean> => file !== null && openChat(file.chat_id);
}

import {useCallback} from 'react';
import type {MobileNavigation} from '@/navigation/navigate';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useOpenChat} from './useOpenChat';

/** Shows a chat that something else names. Gives whether there is one: it may have been deleted. */
export function useOpenChatById(
  navigation?: MobileNavigation | null,
): (chatId: number | string) => Promise<boolean> {
  const openChat = useOpenChat(navigation);
  const openConversation = useNavigationContext(workspace => workspace.openConversation);
  return useCallback(
    async chatId => {
      const isThere = await openConversation(chatId);
      if (isThere) openChat();
      return isThere;
    },
    [openChat, openConversation],
  );
}

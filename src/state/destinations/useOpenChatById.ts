import {useCallback} from 'react';
import type {MobileNavigation} from '@/navigation/navigate';
import {useLatestWish} from '@/navigation/useLatestWish';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useOpenChat} from './useOpenChat';

/** Shows a chat that something else names. Gives whether it does: the chat may have been deleted. */
export function useOpenChatById(
  navigation?: MobileNavigation | null,
): (chatId: number | string) => Promise<boolean> {
  const openChat = useOpenChat(navigation);
  const openConversation = useNavigationContext(workspace => workspace.openConversation);
  const noteWish = useLatestWish();
  return useCallback(
    async chatId => {
      const isSelected = await openConversation(chatId, noteWish());
      if (isSelected) openChat();
      return isSelected;
    },
    [noteWish, openChat, openConversation],
  );
}

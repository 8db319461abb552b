import {useLayoutEffect} from 'react';
import {useChatContext} from '@/state/chat/ChatProvider';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import {useSharingContext} from '@/state/sharing/SharingContext';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

const NONE: number[] = [];

/** Nothing of the chat that was open before may reach into this one. */
export function useForgetLastChat(chatId: number): void {
  const setMessages = useChatContext(chat => chat.setMessages);
  const setInputFocused = useChatContext(chat => chat.setInputFocused);
  const setReportPreviewVisable = useChatContext(chat => chat.setReportPreviewVisable);
  const setReportPreviewMid = useChatContext(chat => chat.setReportPreviewMid);
  const setChatFavoriteMode = useNavigationContext(workspace => workspace.setChatFavoriteMode);
  const setSelectedMessages = useNavigationContext(workspace => workspace.setSelectedMessages);

  const setChatSharingMode = useSharingContext(sharing => sharing.setChatSharingMode);

  // Picking outlasts a change of the chat, but not the window.
  useLayoutEffect(() => setChatSharingMode(false), [setChatSharingMode]);

  // Before the paint, so that no frame shows what was asked in the last new chat.
  useLayoutEffect(() => {
    if (!isCreatedChat(chatId)) setMessages(chatId, []);
    setInputFocused(false);
    setReportPreviewVisable(false);
    setReportPreviewMid(null);
    setChatFavoriteMode(false);
    setSelectedMessages(NONE);
  }, [
    chatId,
    setChatFavoriteMode,
    setInputFocused,
    setMessages,
    setReportPreviewMid,
    setReportPreviewVisable,
    setSelectedMessages,
  ]);
}

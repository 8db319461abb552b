import {useCallback, useSyncExternalStore} from 'react';
import {useChatContext} from '@/state/chat/ChatProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/** Whether the assistant is writing in the chat that is selected in the app. */
export function useIsGenerating(): boolean {
  const chatId = useNavigationContext(workspace => workspace.selectedConversationId);
  const getState = useChatContext(chat => chat.getSSEStreamState);
  const subscribe = useChatContext(chat => chat.subscribeSSEState);

  const follow = useCallback(
    (onChange: () => void) => (chatId ? subscribe(chatId, onChange) : () => undefined),
    [chatId, subscribe],
  );
  return useSyncExternalStore(follow, () => Boolean(chatId) && getState(chatId).isGenerating);
}

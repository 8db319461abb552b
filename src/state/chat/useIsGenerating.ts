import {useCallback, useSyncExternalStore} from 'react';
import {useChatContext} from './ChatProvider';
import type {ChatId} from './types';

/** Whether the chat's answer is being written. */
export function useIsGenerating(chatId: ChatId): boolean {
  const subscribeSSEState = useChatContext(chat => chat.subscribeSSEState);
  const getSSEStreamState = useChatContext(chat => chat.getSSEStreamState);
  const subscribe = useCallback(
    (listener: () => void) => subscribeSSEState(chatId, listener),
    [chatId, subscribeSSEState],
  );
  return useSyncExternalStore(subscribe, () => getSSEStreamState(chatId).isGenerating);
}

import {useCallback, useSyncExternalStore} from 'react';
import {useChatContext} from './ChatContext';
import type {ChatId, SSEStreamState} from './types';

/** Follows something of what is known of a chat's answer. */
export function useStreamState<T>(chatId: ChatId, select: (state: SSEStreamState) => T): T {
  const subscribeSSEState = useChatContext(chat => chat.subscribeSSEState);
  const getSSEStreamState = useChatContext(chat => chat.getSSEStreamState);
  const subscribe = useCallback(
    (listener: () => void) => subscribeSSEState(chatId, listener),
    [chatId, subscribeSSEState],
  );
  return useSyncExternalStore(subscribe, () => select(getSSEStreamState(chatId)));
}

export const useIsGenerating = (chatId: ChatId): boolean =>
  useStreamState(chatId, state => state.isGenerating);

import {useCallback, useDeferredValue, useState, useSyncExternalStore} from 'react';
import {useChatStore} from '@/state/chat/ChatContext';
import {NEW_CHAT} from '@/state/chat/messages/messageRecords';
import type {ChatId, MessageId} from '@/state/chat/types';
import {useNavigationContext} from '@/state/workspace/NavigationContext';

const followNothing = () => () => undefined;

/**
 * What the open chat's answer stream means for its messages. A list follows it for all of them, and hands each row
 * only what is true of that one: an answer that begins or ends redraws no other.
 */
export function useAnswerProgress(newestId: MessageId | undefined) {
  const openChatId = useNavigationContext(workspace => workspace.selectedConversationId);
  const {getSSEStreamState, subscribeSSEState} = useChatStore().getState();

  // A new chat has no stream yet. Until it has one, all stays as it was.
  const hasStream = !!openChatId && openChatId !== NEW_CHAT;
  const [chatId, setChatId] = useState<ChatId | null>(hasStream ? openChatId : null);
  if (hasStream && openChatId !== chatId) setChatId(openChatId);

  const follow = useCallback(
    (listener: () => void) => subscribeSSEState(chatId ?? NEW_CHAT, listener),
    [chatId, subscribeSSEState],
  );
  /** The message that is being produced, null while it has no id yet, and nothing while there is none. */
  const read = () => {
    const state = chatId === null ? undefined : getSSEStreamState(chatId);
    return state?.isGenerating ? state.currentMid : undefined;
  };
  const now = useSyncExternalStore(hasStream ? follow : followNothing, read, read);
  // An answer's last words show first. What its end brings, buttons and diagrams, is built behind them in slices.
  const before = useDeferredValue(now);
  const writtenId = now === undefined ? before : now;

  return {
    /** The chat is producing an answer. */
    isWriting: writtenId !== undefined,
    writtenId: writtenId ?? null,
    /** More of the newest message's text is to come. Unlike the other two, this ends with the last piece. */
    isGrowing: now !== undefined && now === newestId,
  };
}

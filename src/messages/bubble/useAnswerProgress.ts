import {useCallback, useDeferredValue, useState, useSyncExternalStore} from 'react';
import {useChatStore} from '@/state/chat/ChatContext';
import {NEW_CHAT} from '@/state/chat/messages/messageRecords';
import type {ChatId, MessageId} from '@/state/chat/types';
import {useNavigationContext} from '@/state/workspace/NavigationContext';

const IDLE = {isGenerating: false, currentMid: null};

const followNothing = () => () => undefined;

/**
 * What the open chat's answer stream means for one message. Only the newest message follows the chat as a whole,
 * so an answer that begins or ends redraws no other.
 */
export function useAnswerProgress(messageId: MessageId | undefined, isLast: boolean) {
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
  const read = () => {
    const {isGenerating, currentMid} = chatId === null ? IDLE : getSSEStreamState(chatId);
    if (!isGenerating) return 'idle';
    if (currentMid === messageId) return 'message';
    return isLast ? 'chat' : 'idle';
  };
  const now = useSyncExternalStore(hasStream ? follow : followNothing, read, read);
  // An answer's last words show first. What its end brings, buttons and diagrams, is built behind them in slices.
  const before = useDeferredValue(now);
  const progress = now === 'idle' ? before : now;

  return {
    /** The chat is producing an answer, and this is its newest message. */
    isWriting: isLast && progress !== 'idle',
    /** This very message is being produced. */
    isBeingWritten: progress === 'message',
    /** More of its text is to come. Unlike the other two, this ends with the last piece. */
    isGrowing: isLast && now === 'message',
  };
}

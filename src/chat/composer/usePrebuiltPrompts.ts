import {useEffect, useEffectEvent} from 'react';
import {useCrossPlatformEvent} from '@/core/eventBus';
import {useChatContext, useChatStore} from '@/state/chat/ChatProvider';

/**
 * Sends the questions that were chosen outside the composer: at once, or on a page that had no composer. Those wait until
 * the chat's messages are there: the assistant may have asked back.
 */
export function usePrebuiltPrompts(
  send: (prompt: string) => void,
  isInFront: () => boolean,
  isLoading: boolean,
): void {
  useCrossPlatformEvent('sendPrebuildPrompt', ({prompt}) => {
    if (isInFront()) send(prompt);
  });

  const waiting = useChatContext(chat => chat.waitingPrompt);
  const setWaiting = useChatContext(chat => chat.setWaitingPrompt);
  const sendWaiting = useEffectEvent(send);
  const store = useChatStore();
  useEffect(() => {
    if (waiting === undefined || isLoading) return;
    // Its chat may have been left at this very moment, or another composer have sent it.
    if (store.getState().waitingPrompt !== waiting) return;
    setWaiting(undefined);
    sendWaiting(waiting);
  }, [waiting, setWaiting, isLoading, store]);
}

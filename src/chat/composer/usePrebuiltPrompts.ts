import {useEffect, useEffectEvent} from 'react';
import {useCrossPlatformEvent} from '@/core/eventBus';
import {useChatContext} from '@/state/chat/ChatProvider';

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
  useEffect(() => {
    if (waiting === undefined || isLoading) return;
    setWaiting(undefined);
    sendWaiting(waiting);
  }, [waiting, setWaiting, isLoading]);
}

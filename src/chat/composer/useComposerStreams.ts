import {useCallback, useEffect} from 'react';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useChatContext} from '@/state/chat/ChatProvider';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import type {AddedText, ChatFile, ChatId, ComposerQuote} from '@/state/chat/types';
import {isInForeground, watchForeground} from './foregroundWatch';

export type ComposerStreamRequest = {
  message: string;
  chatId: ChatId;
  isResume?: boolean;
  waitingMessageId?: string;
  isFirstQuestion?: boolean;
  added?: AddedText;
  files?: ChatFile[];
  quotes?: ComposerQuote[];
};

/** Starts the composer's streams, and keeps the open chat's answer going through the background and back. */
export function useComposerStreams(selectedId: ChatId) {
  const accessToken = useAuthContext(auth => auth.authData?.accessToken);
  const userId = useAuthContext(auth => auth.authData?.userId);
  const startSSEStream = useChatContext(chat => chat.startSSEStream);
  const stopAllSSEStreams = useChatContext(chat => chat.stopAllSSEStreams);
  const setSSEAppSuspended = useChatContext(chat => chat.setSSEAppSuspended);
  const wasStreamSuspended = useChatContext(chat => chat.wasStreamSuspended);
  const clearSuspendedStream = useChatContext(chat => chat.clearSuspendedStream);

  const startComposerStream = useCallback(
    (request: ComposerStreamRequest) => {
      const {chatId, isResume = false, quotes, ...rest} = request;
      if (!accessToken) {
        console.log('[ChatInput] No access token, skip SSE');
        return;
      }
      // Who asks sits in front of the app: nothing may hold his question back.
      if (!isResume && isInForeground()) setSSEAppSuspended(false);
      startSSEStream({
        ...rest,
        chatId,
        isResume,
        accessToken,
        userId: userId ?? '',
        is_tendata_enabled: true,
        is_hunter_enabled: true,
        ...(quotes?.length && {quotes}),
      });
    },
    [accessToken, setSSEAppSuspended, startSSEStream, userId],
  );

  useEffect(() => {
    if (!isCreatedChat(selectedId) || !accessToken) return;
    if (isInForeground()) setSSEAppSuspended(false);
    startComposerStream({message: '', chatId: selectedId, isResume: true});
  }, [accessToken, selectedId, setSSEAppSuspended, startComposerStream]);

  useEffect(
    () =>
      watchForeground({
        onLeave: stopAllSSEStreams,
        onReady() {
          setSSEAppSuspended(false);
          if (!isCreatedChat(selectedId) || !accessToken) return;
          if (!wasStreamSuspended(selectedId)) {
            console.log('[ChatInput] Current chat was not suspended, skip foreground resume');
            return;
          }
          console.log('[ChatInput] Network ready, resuming current chat:', selectedId);
          startComposerStream({message: '', chatId: selectedId, isResume: true});
          clearSuspendedStream(selectedId);
        },
      }),
    [
      accessToken,
      clearSuspendedStream,
      selectedId,
      setSSEAppSuspended,
      startComposerStream,
      stopAllSSEStreams,
      wasStreamSuspended,
    ],
  );

  return startComposerStream;
}

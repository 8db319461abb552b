import {useEffect, useRef, useState, type PropsWithChildren} from 'react';
import {useAuthContext} from '@/core/session/AuthProvider';
import {keepFresh} from '@/state/freshness/freshness';
import {ChatContext} from './ChatContext';
import {checkOpenChats, createChatStore, endSession, forgetChats, unsentQuestions} from './chatStore';
import {followUploads} from './imageUploads';
import {NEW_CHAT} from './messages/messageRecords';

export {useChatContext, useChatStore} from './ChatContext';

export function ChatProvider({children}: PropsWithChildren) {
  const [store] = useState(createChatStore);

  const userId = useAuthContext(auth => auth.authData?.userId);
  const lastUserId = useRef(userId);
  useEffect(() => {
    if (!userId) {
      if (lastUserId.current) endSession();
      return;
    }
    if (lastUserId.current && lastUserId.current !== userId) forgetChats(store);
    lastUserId.current = userId;
    // Streams bring back the questions of the other chats. The one that has yet to be created has none.
    unsentQuestions.restore(NEW_CHAT);
  }, [store, userId]);

  useEffect(() => (userId ? followUploads() : undefined), [userId]);

  const isSignedIn = userId !== undefined;
  useEffect(
    () => (isSignedIn ? keepFresh('openChat', ({chatId}) => checkOpenChats(chatId)) : undefined),
    [isSignedIn],
  );

  return <ChatContext.Provider value={store}>{children}</ChatContext.Provider>;
}

import {createContext, useEffect, useRef, useState, type PropsWithChildren} from 'react';
import type {StoreApi} from 'zustand';
import {createAccessor, createStoreAccessor} from '@/core/accessor';
import {useAuthContext} from '@/core/session/AuthProvider';
import {keepFresh} from '@/state/freshness/freshness';
import {checkOpenChats, createChatStore, endSession, forgetChats, unsentQuestions} from './chatStore';
import {followUploads} from './imageUploads';
import {NEW_CHAT} from './messages/messageRecords';
import type {ChatContextValue} from './types';

const ChatContext = createContext<StoreApi<ChatContextValue> | null>(null);

export const useChatContext = createAccessor(
  ChatContext,
  'useChatContext must be used within a ChatProvider',
);

export const useChatStore = createStoreAccessor(
  ChatContext,
  'useChatStore must be used within a ChatProvider',
);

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

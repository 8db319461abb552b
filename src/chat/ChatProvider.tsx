import {createContext, useState, type PropsWithChildren} from 'react';
import type {StoreApi} from 'zustand';
import {createAccessor} from '@/core/accessor';
import {createChatStore} from './chatStore';
import type {ChatContextValue} from './types';

const ChatContext = createContext<StoreApi<ChatContextValue> | null>(null);

export const useChatContext = createAccessor(
  ChatContext,
  'useChatContext must be used within a ChatProvider',
);

export function ChatProvider({children}: PropsWithChildren) {
  const [store] = useState(createChatStore);
  return <ChatContext.Provider value={store}>{children}</ChatContext.Provider>;
}

import {createContext} from 'react';
import type {StoreApi} from 'zustand';
import {createAccessor, createStoreAccessor} from '@/core/accessor';
import type {ChatContextValue} from './types';

// Apart from the provider: a page that only reads this needs no store of its own.
export const ChatContext = createContext<StoreApi<ChatContextValue> | null>(null);

export const useChatContext = createAccessor(
  ChatContext,
  'useChatContext must be used within a ChatProvider',
);

export const useChatStore = createStoreAccessor(
  ChatContext,
  'useChatStore must be used within a ChatProvider',
);

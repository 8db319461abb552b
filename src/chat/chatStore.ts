import {createStore, type StoreApi} from 'zustand/vanilla';
import type {ChatContextValue} from './types';

export function createChatStore(): StoreApi<ChatContextValue> {
  return createStore<ChatContextValue>(() => {
    throw new Error('The chat store is not ready yet');
  });
}

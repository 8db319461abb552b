import {useMemo} from 'react';
import {useChatContext} from '../ChatContext';
import type {ChatId, ChatMessage} from '../types';

/** The messages that a window shows, oldest first. */
export interface MessageSource {
  get: () => ChatMessage[];
  subscribe: (listener: () => void) => () => void;
  /** Reads what stands before the messages. Gives nothing where they are all. */
  loadOlder?: () => Promise<void> | undefined;
  /** Reads the newest again. Only where no stream brings them. */
  readAgain?: () => unknown;
  update: (change: (messages: ChatMessage[]) => ChatMessage[]) => void;
}

/** A chat as the chat store holds it. */
export function useChatSource(chatId: ChatId): MessageSource {
  const get = useChatContext(chat => chat.getMessagesFromMemory);
  const subscribe = useChatContext(chat => chat.subscribe);
  const update = useChatContext(chat => chat.setMessages);
  const loadOlder = useChatContext(chat => chat.loadOlderMessages);
  return useMemo(
    () => ({
      get: () => get(chatId),
      subscribe: listener => subscribe(chatId, listener),
      update: change => update(chatId, change),
      loadOlder: () => loadOlder(chatId),
    }),
    [chatId, get, loadOlder, subscribe, update],
  );
}

/** A choice of messages, such as a favourite or a share. Nothing done to it reaches the chat that it is from. */
export function createFixedSource(given: ChatMessage[]): MessageSource {
  let messages = given;
  const listeners = new Set<() => void>();
  return {
    get: () => messages,
    subscribe(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    update(change) {
      messages = change(messages);
      for (const tell of listeners) tell();
    },
  };
}

import {putBack} from '@/core/putBack';
import type {ChatId, ChatMessage, ListUpdate, MessageId} from '../types';
import {chatKey, stampMessagesWithChatId} from './messageRecords';

type Listener = (messages: ChatMessage[]) => void;

/** How far the held messages of a chat go. */
export interface Reach {
  /** They begin with the chat's first one. */
  isWhole: boolean;
  /** The newest that a list of the server has brought. Up to it none is missing; behind it one may be. */
  syncedTo?: MessageId;
  /** When they were last read as a whole. */
  comparedAt?: number;
}

const UNKNOWN_REACH: Reach = {isWhole: false};

// One object for all chats without a list, so that comparisons by identity see no change.
const NO_MESSAGES: ChatMessage[] = [];

export type MessageLists = ReturnType<typeof createMessageLists>;

/** Every chat's messages in memory, and who wants to know of their changes. */
export function createMessageLists() {
  const lists = new Map<string, ChatMessage[]>();
  const listeners = new Map<string, Set<Listener>>();
  const reaches = new Map<string, Reach>();
  // Kept by id: a stream or a list that was under way may still bring a deleted message.
  const deleted = new Map<string, Set<string>>();

  function withoutDeleted(chatId: ChatId, messages: ChatMessage[]): ChatMessage[] {
    const ids = deleted.get(chatKey(chatId));
    const isDeleted = ({id}: ChatMessage) => ids?.has(String(id));
    return ids && messages.some(isDeleted) ? messages.filter(message => !isDeleted(message)) : messages;
  }

  const get = (chatId: ChatId): ChatMessage[] => lists.get(chatKey(chatId)) ?? NO_MESSAGES;

  /** Keeps a list without telling anybody. */
  function put(chatId: ChatId, messages: ChatMessage[]): ChatMessage[] {
    const stamped = stampMessagesWithChatId(withoutDeleted(chatId, messages), chatId);
    lists.set(chatKey(chatId), stamped);
    return stamped;
  }

  function tell(chatId: ChatId, messages: ChatMessage[]): void {
    for (const listener of listeners.get(chatKey(chatId)) ?? []) {
      try {
        listener(messages);
      } catch (error) {
        console.error('[ChatContext] Error in listener callback:', error);
      }
    }
  }

  return {
    get,
    put,
    tell,
    reachOf: (chatId: ChatId): Reach => reaches.get(chatKey(chatId)) ?? UNKNOWN_REACH,
    setReach: (chatId: ChatId, reach: Reach): void => void reaches.set(chatKey(chatId), reach),
    has: (chatId: ChatId): boolean => lists.has(chatKey(chatId)),

    set(chatId: ChatId, update: ListUpdate<ChatMessage>): void {
      const next = typeof update === 'function' ? update(get(chatId)) : update;
      tell(chatId, put(chatId, next));
    },

    /**
     * For changes that come many times a second: `change` marks its messages with the chat itself and hands
     * back the same list when it changes nothing.
     */
    updateMessages(chatId: ChatId, change: (messages: ChatMessage[]) => ChatMessage[]): void {
      const current = get(chatId);
      const next = withoutDeleted(chatId, change(current));
      if (next === current) return;
      lists.set(chatKey(chatId), next);
      tell(chatId, next);
    },

    /** The result puts the messages back to where they stood. */
    deleteMessages(chatId: ChatId, ids: readonly string[]): () => void {
      const before = get(chatId);
      const ofChat = deleted.get(chatKey(chatId)) ?? new Set();
      deleted.set(chatKey(chatId), ofChat);
      for (const id of ids) ofChat.add(id);
      tell(chatId, put(chatId, before));
      return () => {
        for (const id of ids) ofChat.delete(id);
        // The chat may have gone meanwhile.
        if (lists.has(chatKey(chatId))) tell(chatId, put(chatId, putBack(get(chatId), before, ids)));
      };
    },

    subscribe(chatId: ChatId, listener: Listener): () => void {
      const key = chatKey(chatId);
      const ofChat = listeners.get(key) ?? new Set();
      listeners.set(key, ofChat.add(listener));
      return () => {
        ofChat.delete(listener);
        if (ofChat.size === 0 && listeners.get(key) === ofChat) listeners.delete(key);
      };
    },

    remove(chatId: ChatId): void {
      lists.delete(chatKey(chatId));
      reaches.delete(chatKey(chatId));
    },
    clear(): void {
      lists.clear();
      deleted.clear();
      reaches.clear();
    },
    isWatched: (chatId: ChatId): boolean => listeners.has(chatKey(chatId)),
    chatIds: (): ChatId[] => [...lists.keys()],
    all: (): ChatMessage[][] => [...lists.values()],
  };
}

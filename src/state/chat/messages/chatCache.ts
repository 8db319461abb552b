import {rowsOf} from '@/core/readers';
import {getGlobalStorageManager} from '@/core/storage/instances';
import type {StorageOptions} from '@/core/storage/types';
import {sumInSlices} from '@/core/sumInSlices';
import type {ChatId, ChatMessage} from '../types';
import type {MessageLists} from './messageLists';
import {chatKey} from './messageRecords';
import {readMessage} from './readMessage';
import {whenIdle} from '@/core/whenIdle';

const KEY_PREFIX = 'chat_messages_';
const MAX_STORED_MESSAGES = 120;
const SAVE_LATEST_MS = 1000;
const STORED: StorageOptions = {namespace: 'chat', type: 'local'};

const storageKey = (chatId: ChatId) => KEY_PREFIX + chatKey(chatId);

/** Two bytes for each UTF-16 unit; a value that has no JSON text weighs nothing. */
export function jsonBytes(value: unknown): number {
  try {
    return (JSON.stringify(value)?.length ?? 0) * 2;
  } catch {
    return 0;
  }
}

const storedKeys = async () =>
  (await getGlobalStorageManager().getAllKeys()).filter(key => key.includes(KEY_PREFIX));

/** The store lists its keys with a prefix that ends in a point. */
function ownKey(key: string): string {
  const tail = key.slice(key.lastIndexOf('.') + 1);
  return tail.startsWith(KEY_PREFIX) ? tail : key;
}

/** Whether a report is still being written only its stream can tell. */
const withoutRunningReport = (message: ChatMessage): ChatMessage =>
  message.report_generating ? {...message, report_generating: false} : message;

export type ChatCache = ReturnType<typeof createChatCache>;

/** The newest messages of each chat on the device. It follows memory. */
export function createChatCache(lists: MessageLists) {
  // One change after the other: a slow write must not bring back what was removed after it.
  let lastChange: Promise<void> = Promise.resolve();
  const unsaved = new Set<string>();

  /** A failure is logged, and reaches only a caller who waits for the change. */
  function change(failureText: string, task: () => Promise<void>): Promise<void> {
    const done = lastChange.then(task);
    lastChange = done.catch(error => console.error(failureText, error));
    return done;
  }

  /** Writes what memory holds when the write's turn comes, so waiting writes of one chat become one. */
  function save(chatId: ChatId): void {
    const key = chatKey(chatId);
    if (unsaved.has(key) || !lists.has(chatId)) return;
    unsaved.add(key);
    void change('Failed to save messages to storage:', async () => {
      unsaved.delete(key);
      if (!lists.has(chatId)) return;
      // Whether an unconfirmed question leaves is known to this run of the app alone.
      const confirmed = lists.get(chatId).filter(({waiting}) => !waiting);
      const newest = confirmed.slice(-MAX_STORED_MESSAGES);
      await getGlobalStorageManager().set(storageKey(chatId), newest, STORED);
    });
  }

  return {
    save,
    saveWhenIdle: (chatId: ChatId): void => {
      if (lists.has(chatId)) whenIdle(() => save(chatId), SAVE_LATEST_MS, 0);
    },

    /** An unreadable or empty copy counts as none. */
    async read(chatId: ChatId): Promise<ChatMessage[] | undefined> {
      try {
        const stored = rowsOf(readMessage, await getGlobalStorageManager().get(storageKey(chatId), STORED));
        return stored.length > 0 ? stored.map(withoutRunningReport) : undefined;
      } catch (error) {
        console.error('Failed to read messages from storage:', error);
        return undefined;
      }
    },

    remove(chatId: ChatId): Promise<void> {
      void change('Failed to remove messages from storage:', () =>
        getGlobalStorageManager().remove(storageKey(chatId), STORED),
      );
      return lastChange;
    },

    /** Rejects when the device's store refuses: the user who asked for it is told. */
    removeAll: (): Promise<void> =>
      change('Failed to clear all cache from storage:', async () => {
        const keys = await storedKeys();
        if (keys.length === 0) return;
        await getGlobalStorageManager().batch(
          keys.map(key => ({type: 'remove', key: ownKey(key), options: STORED})),
        );
      }),

    async measure(): Promise<{keys: number; bytes: number}> {
      try {
        const keys = await storedKeys();
        const bytes = await sumInSlices(keys, key =>
          getGlobalStorageManager()
            .get(key, STORED)
            .then(jsonBytes, () => 0),
        );
        return {keys: keys.length, bytes};
      } catch (error) {
        console.error('Failed to get cache stats from storage:', error);
        return {keys: 0, bytes: 0};
      }
    },
  };
}

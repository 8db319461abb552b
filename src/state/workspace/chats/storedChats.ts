import {aText, needed, orElse, recordOf, listOf} from '@/core/readers';
import {getGlobalStorageManager} from '@/core/storage/instances';
import type {StorageOptions} from '@/core/storage/types';
import {whenIdle} from '@/core/whenIdle';
import {CHAT_LIST_KEY} from '@/state/chat/messages/chatCache';
import {readConversationRecord} from '../records';
import type {Conversation} from '../types';

const MOST_CHATS = 100;
const SAVE_LATEST_MS = 2000;
const STORED: StorageOptions = {namespace: 'chat', type: 'local'};

interface StoredChats {
  userId: string;
  chats: Conversation[];
}

const readStored = recordOf<StoredChats>({
  userId: needed(aText),
  chats: orElse(listOf(readConversationRecord), []),
});

let next: StoredChats | undefined;

/** Keeps the newest chats on the device, beside their messages, so that a start without a network can show them. */
export function storeChats(userId: string, chats: readonly Conversation[]): void {
  const isPlanned = next !== undefined;
  next = {userId, chats: chats.slice(0, MOST_CHATS)};
  if (isPlanned) return;
  const write = () => {
    const stored = next;
    next = undefined;
    getGlobalStorageManager()
      .set(CHAT_LIST_KEY, stored, STORED)
      .catch(failure => console.error('Failed to store the chats:', failure));
  };
  whenIdle(write, SAVE_LATEST_MS, SAVE_LATEST_MS);
}

export async function readStoredChats(userId: string): Promise<Conversation[]> {
  try {
    const stored = readStored(await getGlobalStorageManager().get(CHAT_LIST_KEY, STORED));
    return stored?.userId === userId ? stored.chats : [];
  } catch (failure) {
    console.error('Failed to read the stored chats:', failure);
    return [];
  }
}

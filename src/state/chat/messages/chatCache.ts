import {aFlag, aNumber, each, needed, orElse, recordOf, rowsOf} from '@/core/readers';
import {hasSameRows} from '@/core/sameValue';
import {getCurrentPlatform, getGlobalStorageManager} from '@/core/storage/instances';
import type {StorageOptions} from '@/core/storage/types';
import {sumInSlices} from '@/core/sumInSlices';
import type {ChatId, ChatMessage} from '../types';
import type {MessageLists, Reach} from './messageLists';
import {chatKey} from './messageRecords';
import {readMessage} from './readMessage';
import {whenIdle} from '@/core/whenIdle';

const KEY_PREFIX = 'chat_messages_';
const REACH_PREFIX = 'chat_reach_';
const MESSAGES_PER_PIECE = 100;
/** Android can't read back an entry of more than 2 MB, and a Chinese character takes three bytes. */
const MOST_CHARACTERS = 300_000;
const TOO_LONG = 600_000;
/** A browser's store is small, and all chats share it. The desktop's codes each entry, which takes its time. */
const MOST_PIECES = {web: 3, mobile: 100, desktop: 2};
const SAVE_LATEST_MS = 1000;
const STORED: StorageOptions = {namespace: 'chat', type: 'local'};

const storageKey = (chatId: ChatId) => KEY_PREFIX + chatKey(chatId);
/** The newest messages stand under the chat's own key, the pieces before them under numbers, the oldest first. */
const pieceKey = (chatId: ChatId, piece: number) => `${storageKey(chatId)}_${piece}`;
const reachKey = (chatId: ChatId) => REACH_PREFIX + chatKey(chatId);

/** Two bytes for each UTF-16 unit; a value that has no JSON text weighs nothing. */
export function jsonBytes(value: unknown): number {
  try {
    return (JSON.stringify(value)?.length ?? 0) * 2;
  } catch {
    return 0;
  }
}

const lengths = new WeakMap<ChatMessage, number>();

function lengthOf(message: ChatMessage): number {
  let length = lengths.get(message);
  if (length === undefined) lengths.set(message, (length = jsonBytes(message) / 2));
  return length;
}

/** Cuts from the oldest message on, so that a chat that grows changes its last piece alone. */
function cut(messages: readonly ChatMessage[]): ChatMessage[][] {
  const pieces: ChatMessage[][] = [];
  let piece: ChatMessage[] = [];
  let characters = 0;
  for (const message of messages) {
    const length = lengthOf(message);
    if (piece.length === MESSAGES_PER_PIECE || (piece.length > 0 && characters + length > MOST_CHARACTERS)) {
      pieces.push(piece);
      piece = [];
      characters = 0;
    }
    piece.push(message);
    characters += length;
  }
  pieces.push(piece);
  return pieces;
}

const hasPrefix = (key: string) => key.includes(KEY_PREFIX) || key.includes(REACH_PREFIX);
const storedKeys = async () => (await getGlobalStorageManager().getAllKeys()).filter(hasPrefix);

/** The store lists its keys with a prefix that ends in a point. */
const ownKey = (key: string) => key.slice(key.lastIndexOf('.') + 1);

/** Whether a report is still being written only its stream can tell. */
const withoutRunningReport = (message: ChatMessage): ChatMessage =>
  message.report_generating ? {...message, report_generating: false} : message;

/** What the device knows of its copy. Written last: a copy that was cut off while it was written does not fit. */
interface StoredReach extends Reach {
  /** Pieces before the newest one: the first that is there, and the number behind the last. */
  from: number;
  to: number;
  messages: number;
}

const readReach = recordOf<StoredReach>({
  from: needed(aNumber),
  to: needed(aNumber),
  messages: needed(aNumber),
  isWhole: orElse(aFlag, false),
  ...each(aNumber, 'syncedTo', 'comparedAt'),
});

interface StoredChat {
  messages: ChatMessage[];
  reach?: Reach;
}

export type ChatCache = ReturnType<typeof createChatCache>;

/** The chats' messages on the device, in pieces that it can read back. They follow memory. */
export function createChatCache(lists: MessageLists) {
  // One change after the other: a slow write must not bring back what was removed after it.
  let lastChange: Promise<void> = Promise.resolve();
  const unsaved = new Set<string>();
  /** What is stored of a chat, so that only changed pieces are written. */
  const written = new Map<string, {all: ChatMessage[]; pieces: ChatMessage[][]; reach: StoredReach}>();

  /** A failure is logged, and reaches only a caller who waits for the change. */
  function change(failureText: string, task: () => Promise<void>): Promise<void> {
    const done = lastChange.then(task);
    lastChange = done.catch(error => console.error(failureText, error));
    return done;
  }

  async function write(chatId: ChatId): Promise<void> {
    const storage = getGlobalStorageManager();
    const all = lists.get(chatId);
    const {isWhole, syncedTo, comparedAt} = lists.reachOf(chatId);
    const before = written.get(chatKey(chatId));
    const isKnown = before?.reach.syncedTo === syncedTo && before?.reach.comparedAt === comparedAt;
    if (before?.all === all && isKnown && before.reach.isWhole === isWhole) return;
    // Whether an unconfirmed question leaves is known to this run of the app alone.
    const confirmed = all.filter(({waiting}) => !waiting);
    const start = confirmed.findLastIndex(message => lengthOf(message) > TOO_LONG) + 1;
    const pieces = cut(confirmed.slice(start));
    const to = pieces.length - 1;
    const from = Math.max(0, pieces.length - MOST_PIECES[getCurrentPlatform()]);
    const reach: StoredReach = {
      from,
      to,
      messages: pieces.slice(from).reduce((sum, piece) => sum + piece.length, 0),
      isWhole: isWhole && start === 0 && from === 0,
      ...(typeof syncedTo === 'number' && {syncedTo}),
      ...(comparedAt && {comparedAt}),
    };

    written.delete(chatKey(chatId));
    const isStored = (place: number) => {
      const piece = before?.pieces[place];
      // The newest piece has a key of its own.
      const stayed = (place === to) === (place === before?.reach.to) && place >= (before?.reach.from ?? 0);
      return piece !== undefined && stayed && hasSameRows(piece, pieces[place]!);
    };
    for (let place = from; place <= to; place++) {
      if (isStored(place)) continue;
      await storage.set(place === to ? storageKey(chatId) : pieceKey(chatId, place), pieces[place], STORED);
    }
    for (let place = before?.reach.from ?? from; place < (before?.reach.to ?? 0); place++) {
      if (place < from || place >= to) await storage.remove(pieceKey(chatId, place), STORED);
    }
    if (JSON.stringify(reach) !== JSON.stringify(before?.reach))
      await storage.set(reachKey(chatId), reach, STORED);
    written.set(chatKey(chatId), {all, pieces, reach});
  }

  /** Writes what memory holds when the write's turn comes, so waiting writes of one chat become one. */
  function save(chatId: ChatId): void {
    const key = chatKey(chatId);
    if (unsaved.has(key) || !lists.has(chatId)) return;
    unsaved.add(key);
    void change('Failed to save messages to storage:', async () => {
      unsaved.delete(key);
      if (lists.has(chatId)) await write(chatId);
    });
  }

  async function readChat(chatId: ChatId): Promise<StoredChat | undefined> {
    const storage = getGlobalStorageManager();
    const [newest, stored] = await Promise.all([
      storage.get(storageKey(chatId), STORED),
      storage.get(reachKey(chatId), STORED),
    ]);
    const reach = readReach(stored);
    const places = reach ? Array.from({length: reach.to - reach.from}, (_, place) => reach.from + place) : [];
    const older = await Promise.all(places.map(place => storage.get(pieceKey(chatId, place), STORED)));
    // A full device may have dropped one. What stands before it would be shown as if nothing were missing.
    const first = older.findLastIndex(piece => !Array.isArray(piece)) + 1;
    const pieces = [...older.slice(first), newest].map(piece =>
      rowsOf(readMessage, piece).map(withoutRunningReport),
    );
    const messages = pieces.flat();
    if (messages.length === 0) return undefined;
    if (!reach) return {messages};
    const {isWhole, syncedTo, comparedAt} = reach;
    if (first > 0) return {messages, reach: {isWhole: false, syncedTo}};
    if (messages.length !== reach.messages) return {messages};
    written.set(chatKey(chatId), {
      all: messages,
      pieces: [...Array<ChatMessage[]>(reach.from), ...pieces],
      reach,
    });
    return {messages, reach: {isWhole, syncedTo, comparedAt}};
  }

  return {
    save,
    saveWhenIdle: (chatId: ChatId): void => {
      if (lists.has(chatId)) whenIdle(() => save(chatId), SAVE_LATEST_MS, 0);
    },

    /** An unreadable or empty copy counts as none. */
    async read(chatId: ChatId): Promise<StoredChat | undefined> {
      try {
        return await readChat(chatId);
      } catch (error) {
        console.error('Failed to read messages from storage:', error);
        return undefined;
      }
    },

    holds: async (chatId: ChatId): Promise<boolean> =>
      readReach(await getGlobalStorageManager().get(reachKey(chatId), STORED)) !== undefined,

    remove(chatId: ChatId): Promise<void> {
      void change('Failed to remove messages from storage:', async () => {
        const to = readReach(await getGlobalStorageManager().get(reachKey(chatId), STORED))?.to ?? 0;
        const pieces = Array.from({length: to}, (_, place) => pieceKey(chatId, place));
        written.delete(chatKey(chatId));
        for (const key of [storageKey(chatId), ...pieces, reachKey(chatId)]) {
          await getGlobalStorageManager().remove(key, STORED);
        }
      });
      return lastChange;
    },

    /** Rejects when the device's store refuses: the user who asked for it is told. */
    removeAll: (): Promise<void> =>
      change('Failed to clear all cache from storage:', async () => {
        const keys = await storedKeys();
        written.clear();
        if (keys.length === 0) return;
        await getGlobalStorageManager().batch(
          keys.map(key => ({type: 'remove', key: ownKey(key), options: STORED})),
        );
      }),

    async measure(): Promise<{keys: number; bytes: number}> {
      try {
        const keys = (await storedKeys()).filter(key => key.includes(KEY_PREFIX));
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

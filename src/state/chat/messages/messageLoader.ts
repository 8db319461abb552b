import {isMissing, RequestError} from '@/api/results';
import {isSameId} from '@/core/ids';
import {rowsOf} from '@/core/readers';
import {apiCall} from '@/core/request/apiCall';
import type {ApiResult} from '@/core/request/types';
import {createRetries} from '@/core/request/retries';
import type {ChatId, ChatMessage, MessageId} from '../types';
import type {ChatCache} from './chatCache';
import type {MessageLists} from './messageLists';
import {
  chatKey,
  findOpenAnswer,
  isCreatedChat,
  mergeLoadedMessages,
  stampMessagesWithChatId,
} from './messageRecords';
import {readMessage} from './readMessage';
import {hasSameRows} from '@/core/sameValue';
import {whenIdle} from '@/core/whenIdle';

const CHECK_LATEST_MS = 2000;
const CHECK_WITHOUT_IDLE_MS = 500;

type MessagePage = {
  data?: unknown;
  has_more?: boolean;
  last_message_id?: number | string | null;
};

/** So many of the messages that are known are read again with the new ones, because they may have changed. */
const READ_AGAIN = 30;
/** The others may have been deleted elsewhere. They are compared so long after the last time, for each message. */
const GOOD_FOR_MS = 300;

type ServerList = {messages: ChatMessage[]; isComplete: boolean; noAnswer?: boolean};

/** With `after`, the messages behind that one alone. */
async function loadMessagesFromServer(
  chatId: ChatId,
  {groupId, after}: {groupId?: number | string | null; after?: MessageId} = {},
): Promise<ServerList> {
  console.log('loadMessagesFromServer', chatId);
  if (!isCreatedChat(chatId)) return {messages: [], isComplete: true};

  const messages: ChatMessage[] = [];
  let cursor: number | string | null | undefined = after;
  for (;;) {
    const result: ApiResult<MessagePage> = await apiCall(
      `/chats/${encodeURIComponent(chatId)}/messages`,
      {method: 'GET'},
      {...(groupId && {group_id: groupId}), ...(cursor && {last_message_id: cursor})},
    );
    const {data: page, error, status, noAnswer} = result;
    if (!page) {
      if (cursor !== after)
        return {messages: stampMessagesWithChatId(messages, chatId), isComplete: false, noAnswer};
      throw new RequestError(error ?? '', status, noAnswer);
    }
    // One by one: a long page would not fit into the arguments of a single call.
    for (const message of rowsOf(readMessage, page.data)) messages.push(message);
    const next = page.has_more ? page.last_message_id : undefined;
    if (!next || next === cursor) {
      return {messages: stampMessagesWithChatId(messages, chatId), isComplete: true};
    }
    cursor = next;
  }
}

/**
 * Whether a list has brought something of its last answer. Also a known one may have gone on, once the assistant's
 * question in it was answered elsewhere. In a chat's first list every answer is new.
 */
function isNews({thinking, message}: ChatMessage, known: ChatMessage | undefined, isFirstList: boolean) {
  return thinking === true || (known ? Boolean(message) && message !== known.message : !isFirstList);
}

interface Surroundings {
  lists: MessageLists;
  cache: ChatCache;
  isBeingWritten(chatId: ChatId, message: ChatMessage): boolean;
  /** The chat was deleted: what is still on the way to it has no place any more. */
  isGone(chatId: ChatId): boolean;
  /** A list has ended in an answer that may still be growing. It is news if it began or went on without this device. */
  onOpenAnswer(chatId: ChatId, answer: ChatMessage, isNews: boolean): void;
  onServerList(chatId: ChatId, messages: ChatMessage[]): void;
  onDeletedElsewhere(chatId: ChatId): void;
}

/** Brings messages into memory: from the device at once, from the server as the truth behind it. */
export function createMessageLoader({lists, cache, isBeingWritten, isGone, ...on}: Surroundings) {
  // Two callers who want the same chat share one request.
  const loading = new Map<string, Promise<ChatMessage[]>>();
  const reading = new Map<string, Promise<void>>();
  const awaitingCheck = new Set<string>();
  // The ids of everything that a list of the server or of the device has held, for each chat.
  const listed = new Map<string, Set<MessageId>>();
  // Chats whose messages were asked for and have not all come yet, or never did.
  const incomplete = new Set<string>();
  // Another user's lists have no place here, also when they were asked for before he came.
  let session = 0;
  const retries = createRetries();

  /** The result tells whether an answer still has its place when it comes. */
  function noteQuestion(chatId: ChatId): () => boolean {
    const askedIn = session;
    return () => askedIn === session && !isGone(chatId);
  }

  /** Leaves out the held messages that are `isKnown` to stand before the loaded ones. */
  function merge(
    chatId: ChatId,
    loaded: ChatMessage[],
    atStart: ChatMessage[],
    isKnown: (message: ChatMessage) => boolean = () => false,
  ): ChatMessage[] {
    const ids = listed.get(chatKey(chatId)) ?? new Set();
    listed.set(chatKey(chatId), ids);
    for (const message of loaded) ids.add(message.id);
    if (!lists.has(chatId)) return loaded;
    return mergeLoadedMessages({
      server: loaded,
      atStart: atStart.filter(message => !isKnown(message)),
      current: lists.get(chatId).filter(message => !isKnown(message)),
      isBeingWritten: message => isBeingWritten(chatId, message),
      // Server ids are numbers; what this device names itself is replaced by the server's record.
      wasListed: ({id}) => typeof id !== 'number' || ids.has(id),
    });
  }

  /** A message that changed here during a load stays as it is, though the server's copy may have been the newer. */
  function disagrees(chatId: ChatId, server: ChatMessage[]): boolean {
    const shown = new Map(lists.get(chatId).map(message => [message.id, message]));
    return server.some(({id, type, message}) => {
      const held = shown.get(id);
      if (!held || isBeingWritten(chatId, held)) return false;
      return held.type !== type || (Boolean(message) && held.message !== message);
    });
  }

  /** Behind which message to ask. Nothing where the whole list is wanted. */
  function knownUntil(chatId: ChatId): MessageId | undefined {
    const {syncedTo} = lists.reachOf(chatId);
    if (typeof syncedTo !== 'number') return undefined;
    const held = lists.get(chatId);
    // It may have been deleted here since.
    const end = held.findLastIndex(({id}) => typeof id === 'number' && id <= syncedTo);
    return held.slice(0, Math.max(0, end - READ_AGAIN)).findLast(({id}) => typeof id === 'number')?.id;
  }

  async function loadIntoMemory(chatId: ChatId, isWholeWanted = false): Promise<ChatMessage[]> {
    const isWanted = noteQuestion(chatId);
    const askedAt = Date.now();
    const atStart = lists.get(chatId);
    const after = isWholeWanted ? undefined : knownUntil(chatId);
    // The answer begins behind `after`. The messages up to there stay as they are.
    const before = new Set(
      after === undefined
        ? []
        : atStart.slice(0, atStart.findIndex(({id}) => id === after) + 1).map(({id}) => id),
    );
    const isBefore = ({id}: ChatMessage) => before.has(id);
    const isFirstList = !lists.has(chatId) && !incomplete.has(chatKey(chatId));
    incomplete.add(chatKey(chatId));
    const noteEnd = (noAnswer: boolean | undefined) => {
      if (!isWanted()) return;
      retries.note(chatKey(chatId), noAnswer, () => loadMissing(chatId).catch(() => undefined));
    };
    const {
      messages: server,
      isComplete,
      noAnswer,
    } = await loadMessagesFromServer(chatId, {after}).catch((failure: unknown) => {
      noteEnd(failure instanceof RequestError && failure.noAnswer);
      throw failure;
    });
    noteEnd(noAnswer);
    // Half a list beats an empty screen, but it must not cut off messages that are held already.
    if (!isComplete && atStart.length > 0) throw new Error('A page of the messages is missing');
    if (!isWanted()) return lists.get(chatId);
    // A server that has none of them any more does not know where to go on.
    const isLost = after !== undefined && !server.some(({id}) => atStart.some(held => held.id === id));
    if (isLost) return loadIntoMemory(chatId, true);
    if (isComplete) incomplete.delete(chatKey(chatId));

    const current = lists.get(chatId);
    const rest = merge(chatId, server, atStart, isBefore);
    const joined = before.size > 0 ? [...current.filter(isBefore), ...rest] : rest;
    const messages = lists.put(chatId, lists.has(chatId) && hasSameRows(joined, current) ? current : joined);
    if (isComplete) {
      const reach = lists.reachOf(chatId);
      const syncedTo = server.at(-1)?.id ?? reach.syncedTo;
      lists.setReach(chatId, {
        ...reach,
        ...(after === undefined && {isWhole: true, comparedAt: askedAt}),
        syncedTo,
      });
    }
    if (isCreatedChat(chatId)) cache.save(chatId);
    if (disagrees(chatId, server)) checkLater(chatId);
    const last = server.at(-1);
    const known = atStart.find(({id}) => id === last?.id);
    const hasNews = last?.type === 'SYSTEM' && isNews(last, known, isFirstList);
    if (last?.type === 'SYSTEM' && (hasNews || !known || known.isGenerating))
      on.onOpenAnswer(chatId, last, hasNews);
    if (isComplete) on.onServerList(chatId, after === undefined ? server : messages);
    return messages;
  }

  function loadOnce(chatId: ChatId): Promise<ChatMessage[]> {
    const key = chatKey(chatId);
    const running = loading.get(key);
    if (running) return running;
    const load = loadIntoMemory(chatId).finally(() => loading.delete(key));
    loading.set(key, load);
    return load;
  }

  /** Loads again what could not be loaded. */
  async function loadMissing(chatId: ChatId): Promise<void> {
    if (incomplete.has(chatKey(chatId))) lists.tell(chatId, await loadOnce(chatId));
  }

  /** A chat that the server has listed before, and does not know now, is no more. */
  function noteFailedCheck(chatId: ChatId, failure: unknown): void {
    console.error('Failed to compare messages with the server:', failure);
    if (isMissing(failure) && lists.reachOf(chatId).syncedTo !== undefined) on.onDeletedElsewhere(chatId);
  }

  /** Compares the newest messages with the server's, and then the others. */
  async function compare(chatId: ChatId): Promise<void> {
    const isWanted = noteQuestion(chatId);
    try {
      lists.tell(chatId, await loadOnce(chatId));
      const reach = lists.reachOf(chatId);
      const isDue = Date.now() - (reach.comparedAt ?? 0) > lists.get(chatId).length * GOOD_FOR_MS;
      if (!isWanted() || !reach.isWhole || !isDue) return;
      // Further checks meanwhile are about the newest again.
      lists.setReach(chatId, {...reach, comparedAt: Date.now()});
      lists.tell(chatId, await loadIntoMemory(chatId, true));
    } catch (failure) {
      if (isWanted()) noteFailedCheck(chatId, failure);
    }
  }

  /** Compares a list that was shown at once with the server's, as soon as nothing else is to do. */
  function scheduleCheck(chatId: ChatId): void {
    if (!loading.has(chatKey(chatId))) checkLater(chatId);
  }

  function checkLater(chatId: ChatId): void {
    const key = chatKey(chatId);
    if (awaitingCheck.has(key) || !isCreatedChat(chatId)) return;
    awaitingCheck.add(key);
    const isWanted = noteQuestion(chatId);
    const check = async () => {
      if (!isWanted()) return;
      awaitingCheck.delete(key);
      if (!loading.has(key)) await compare(chatId);
    };
    whenIdle(() => void check(), CHECK_LATEST_MS, CHECK_WITHOUT_IDLE_MS);
  }

  async function takeStored(chatId: ChatId): Promise<void> {
    const isWanted = noteQuestion(chatId);
    const stored = await cache.read(chatId);
    if (!stored || !isWanted()) return;
    // An answer may have begun in this chat while the device was read.
    const messages = lists.put(chatId, merge(chatId, stored.messages, []));
    if (stored.reach) lists.setReach(chatId, stored.reach);
    const open = findOpenAnswer(messages);
    if (open) on.onOpenAnswer(chatId, open, false);
    lists.tell(chatId, messages);
  }

  /** Brings what the device holds of a chat into memory. It asks the server for nothing. */
  function readHeld(chatId: ChatId): Promise<void> {
    if (lists.get(chatId).length > 0 || !isCreatedChat(chatId)) return Promise.resolve();
    const key = chatKey(chatId);
    const running = reading.get(key);
    if (running) return running;
    const read = takeStored(chatId).finally(() => reading.delete(key));
    reading.set(key, read);
    return read;
  }

  /** What the server holds of a message, beside the one here. Asked for until somebody answers. */
  async function readRecord(chatId: ChatId, message: ChatMessage): Promise<ChatMessage | undefined> {
    const isIt = ({id}: ChatMessage) => isSameId(id, message.id);
    const messages = lists.get(chatId);
    const before = messages.slice(0, messages.findIndex(isIt));
    const after = before.findLast(({id}) => typeof id === 'number')?.id;
    // The chat is still loading, and would be read as a whole once more.
    if (after === undefined) return undefined;
    const subject = `${chatKey(chatId)} ${message.id}`;
    try {
      const {messages: server} = await loadMessagesFromServer(chatId, {after});
      retries.drop(subject);
      return server.find(isIt);
    } catch (failure) {
      if (!(failure as RequestError).noAnswer) throw failure;
      // A line that has just come back breaks easily.
      return new Promise(resolve => retries.note(subject, true, () => resolve(readRecord(chatId, message))));
    }
  }

  return {
    readHeld,

    async getMessages(
      chatId: ChatId,
      _ignored?: boolean,
      groupId?: number | string | null,
    ): Promise<ChatMessage[]> {
      if (groupId) return (await loadMessagesFromServer(chatId, {groupId})).messages;
      if (lists.get(chatId).length > 0) {
        console.log('Using memory cache for chat:', chatId);
        scheduleCheck(chatId);
        return lists.get(chatId);
      }

      await readHeld(chatId);
      if (lists.get(chatId).length > 0) {
        console.log('Using storage cache for chat:', chatId);
        scheduleCheck(chatId);
        return lists.get(chatId);
      }

      console.log('Loading messages from server for chat:', chatId);
      try {
        return await loadOnce(chatId);
      } catch (error) {
        console.error('Error loading messages from server:', error);
        throw error;
      }
    },

    check: scheduleCheck,

    /** Compares the newest messages with the server's now. */
    async checkNewest(chatId: ChatId): Promise<void> {
      // The answer to a load that is under way may be older than the change that this check is to find.
      await loading.get(chatKey(chatId))?.catch(() => undefined);
      if (isCreatedChat(chatId) && lists.has(chatId)) await compare(chatId);
    },

    /** Reads what stands before the held messages. The server gives a chat from its first message on only. */
    loadOlder(chatId: ChatId): Promise<void> | undefined {
      const {isWhole, syncedTo} = lists.reachOf(chatId);
      // Without a list of the server yet, the first one brings them all.
      const isPart = !isWhole && syncedTo !== undefined;
      return isPart ? loadIntoMemory(chatId, true).then(messages => lists.tell(chatId, messages)) : undefined;
    },

    loadMissing,
    readRecord,
    stopRetrying: retries.stop,

    async refreshMessagesFromServer(chatId: ChatId): Promise<ChatMessage[]> {
      try {
        const messages = await loadIntoMemory(chatId);
        lists.tell(chatId, messages);
        return messages;
      } catch (error) {
        console.error('Failed to refresh messages from server:', error);
        throw error;
      }
    },

    /** Answers that are still on the way belong to nobody from now on. */
    forget(): void {
      session += 1;
      retries.stop();
      loading.clear();
      reading.clear();
      awaitingCheck.clear();
      incomplete.clear();
      listed.clear();
    },
  };
}

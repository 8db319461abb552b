import {createStore, type StoreApi} from 'zustand/vanilla';
import {deleteMessages} from '@/api/messages';
import type {ClientResult} from '@/api/results';
import {apiCall} from '@/core/request/apiCall';
import {FAILED_TEXT} from '@/core/request/failureText';
import {sumInSlices} from '@/core/sumInSlices';
import {showToast} from '@/core/toast';
import {mergeComposerQuotes} from './composerQuotes';
import {createChatCache, jsonBytes} from './messages/chatCache';
import {createMessageLists} from './messages/messageLists';
import {createMessageLoader} from './messages/messageLoader';
import {chatKey} from './messages/messageRecords';
import {createAnswerStreams} from './streams/answerStream';
import type {ChatContextValue, ChatId, ComposerIntent} from './types';
import {createUnsentQuestions} from './unsentQuestions';

const lists = createMessageLists();
const cache = createChatCache(lists);
const loader = createMessageLoader(
  lists,
  cache,
  (chatId, message) => streams.isBeingWritten(chatId, message),
  chatId => streams.follow(chatId),
  (chatId, messages) => void unsentQuestions.compareRestored(chatId, messages),
);

/** Questions that the server never got; the composer of their chat takes them back. */
export const unsentQuestions = createUnsentQuestions();

const streams = createAnswerStreams({
  lists,
  cache,
  unsent: unsentQuestions,
  refreshMessages: loader.refreshMessagesFromServer,
  checkMessages: loader.check,
  loadMissing: loader.loadMissing,
});

const STOPPED_LATEST_MS = 3000;

async function stopChatGeneration(chatId: ChatId): Promise<boolean> {
  // A line can stay open and deliver nothing. A stop that is not followed by the stream's end tells so.
  const reconnect = streams.doubt(chatId);
  setTimeout(reconnect, STOPPED_LATEST_MS);
  try {
    const reply = await apiCall<{data?: {stopped?: boolean}}>(`/chats/${encodeURIComponent(chatId)}/stop`, {
      method: 'POST',
    });
    if (reply.data) {
      const isStopped = Boolean(reply.data.data?.stopped);
      if (!isStopped) reconnect();
      return isStopped;
    }
    showToast(reply.error ?? FAILED_TEXT, 'error');
    // After a refusal the answer goes on. Without a network nobody knows, and the user may ask again.
    if (reply.noAnswer) streams.setSSEState(chatId, {isGenerating: false});
  } catch (error) {
    console.error('[Chat] Failed to stop generation:', error);
  }
  return false;
}

/** The screen does not wait for the server. An answer to what is deleted is stopped first, for it would be charged. */
async function removeMessages(chatId: ChatId, ids: readonly string[]): Promise<ClientResult> {
  const messages = lists.get(chatId);
  const newestQuestion = messages.findLast(({type}) => type === 'USER');
  const isAnswered =
    (streams.getSSEState(chatId).isGenerating && ids.includes(String(newestQuestion?.id))) ||
    messages.some(message => ids.includes(String(message.id)) && streams.isBeingWritten(chatId, message));
  const putBack = lists.deleteMessages(chatId, ids);
  if (isAnswered) await stopChatGeneration(chatId);
  const result = await deleteMessages(Number(chatId), ids);
  if (result.success) cache.saveWhenIdle(chatId);
  else putBack();
  return result;
}

/** A chat that is on screen or still gets its answer must not go blank: it stays until it has been read again. */
async function clearAllCache(): Promise<void> {
  for (const chatId of lists.chatIds()) {
    const isInUse = lists.isWatched(chatId) || streams.getSSEState(chatId).isGenerating;
    if (isInUse && lists.get(chatId).length > 0) loader.check(chatId);
    else lists.remove(chatId);
  }
  await cache.removeAll();
}

/** The chats' messages and streams outlive the store: there is one set of them for the whole run. */
export function createChatStore(): StoreApi<ChatContextValue> {
  const activeChats = new Set<string>();
  let pendingIntent: ComposerIntent | undefined;

  return createStore<ChatContextValue>(set => ({
    getMessages: loader.getMessages,
    setMessages: lists.set,
    getMessagesFromMemory: lists.get,
    async clearCache(chatId) {
      lists.remove(chatId);
      await cache.remove(chatId);
    },
    clearAllCache,
    saveToStorage: cache.saveWhenIdle,
    deleteMessages: removeMessages,
    async getCacheStats() {
      const inMemory = lists.all();
      const stored = await cache.measure();
      return {
        memoryChats: inMemory.length,
        memoryMessages: inMemory.reduce((sum, messages) => sum + messages.length, 0),
        storageChatKeys: stored.keys,
        memoryBytes: await sumInSlices(inMemory, jsonBytes),
        storageBytes: stored.bytes,
      };
    },
    refreshMessagesFromServer: loader.refreshMessagesFromServer,

    isStreamingActive: chatId => activeChats.has(chatKey(chatId)),
    setStreamingActive(chatId, isActive) {
      if (isActive) activeChats.add(chatKey(chatId));
      else activeChats.delete(chatKey(chatId));
    },
    startSSEStream: streams.startGlobalSSEStream,
    stopSSEStream: streams.stopGlobalSSEStream,
    stopAllSSEStreams: streams.stopAllGlobalSSEStreams,
    setSSEAppSuspended: streams.setGlobalSSEAppSuspended,
    wasStreamSuspended: streams.wasGlobalSSEStreamSuspended,
    clearSuspendedStream: streams.clearGlobalSuspendedSSEStream,
    stopChatGeneration,
    getSSEStreamState: streams.getSSEState,
    subscribeSSEState: streams.subscribeSSEStateInternal,
    getEventId: streams.getEventId,
    setEventId: streams.setEventId,
    getEventSource: streams.getEventSource,
    setEventSource: streams.setEventSource,
    subscribe: lists.subscribe,

    inputFocused: false,
    setInputFocused: inputFocused => set({inputFocused}),
    reportPreviewVisable: false,
    setReportPreviewVisable: reportPreviewVisable => set({reportPreviewVisable}),
    reportPreviewMid: null,
    setReportPreviewMid: reportPreviewMid => set({reportPreviewMid}),

    composerIntentVersion: 0,
    enqueueComposerIntent(intent) {
      pendingIntent = {...intent, quotes: mergeComposerQuotes(pendingIntent?.quotes ?? [], intent.quotes)};
      set(({composerIntentVersion}) => ({composerIntentVersion: composerIntentVersion + 1}));
    },
    consumePendingComposerIntent() {
      const intent = pendingIntent;
      pendingIntent = undefined;
      return intent;
    },
    waitingPrompt: undefined,
    setWaitingPrompt: waitingPrompt => set({waitingPrompt}),
    clearComposerDraft() {
      pendingIntent = undefined;
      set({waitingPrompt: undefined});
    },
  }));
}

/** Signing out alone keeps the chats for the user's return. */
export function endSession(): void {
  streams.stopAll();
  loader.stopRetrying();
}

let formerUsers = 0;

/** For a request that outlives its screen. The result tells whether the chats are still those of the same user. */
export function noteChatsOwner(): () => boolean {
  const before = formerUsers;
  return () => formerUsers === before;
}

/** Another user signs in: what belongs to the former one goes, on the device as well. */
export function forgetChats(store: StoreApi<ChatContextValue>): void {
  formerUsers += 1;
  streams.forget();
  loader.forget();
  unsentQuestions.clear();
  store.getState().clearComposerDraft();
  store.setState({reportPreviewVisable: false, reportPreviewMid: null});
  lists.clear();
  void cache.removeAll();
}

import {createStore, type StoreApi} from 'zustand/vanilla';
import {onlyNews} from '@/core/onlyNews';
import {sumInSlices} from '@/core/sumInSlices';
import {hasComposerDraft, returnToComposer} from './composerDrafts';
import {createChatEngine} from './chatEngine';
import {jsonBytes} from './messages/chatCache';
import {chatKey} from './messages/messageRecords';
import type {ChatContextValue, ChatId, ComposerIntent} from './types';

const engine = createChatEngine();
const {lists, cache, loader, streams, stopChatGeneration, removeMessages} = engine;

/** Questions that the server never got; the composer of their chat takes them back. */
export const unsentQuestions = engine.unsent;

export const {checkOpenChats, forgetChat, forgetDeletedElsewhere, isGone} = engine;
export const {getMessages} = loader;

/** Whether the device holds messages, a draft or an unsent question of this chat. */
export const isChatHeld = async (chatId: ChatId): Promise<boolean> =>
  hasComposerDraft(chatId) || unsentQuestions.holds(chatId) || (await cache.holds(chatId).catch(() => false));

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
  let pendingIntents: ComposerIntent[] = [];

  return createStore<ChatContextValue>(set => ({
    getMessages: loader.getMessages,
    readHeldMessages: loader.readHeld,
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
    loadOlderMessages: loader.loadOlder,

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
    setInputFocused: inputFocused => set(onlyNews({inputFocused})),
    reportPreviewVisable: false,
    setReportPreviewVisable: reportPreviewVisable => set(onlyNews({reportPreviewVisable})),
    reportPreviewMid: null,
    setReportPreviewMid: reportPreviewMid => set(onlyNews({reportPreviewMid})),

    composerIntentVersion: 0,
    enqueueComposerIntent(intent) {
      pendingIntents.push(intent);
      set(({composerIntentVersion}) => ({composerIntentVersion: composerIntentVersion + 1}));
    },
    consumePendingComposerIntent: () => pendingIntents.shift(),
    waitingPrompt: undefined,
    setWaitingPrompt: waitingPrompt => set({waitingPrompt}),
    clearComposerDraft() {
      pendingIntents = [];
      set({waitingPrompt: undefined});
    },
    returnToComposer,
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

/** Another user signs in: nothing of the former one stays. */
export function forgetChats(store: StoreApi<ChatContextValue>): void {
  formerUsers += 1;
  engine.forget();
  store.getState().clearComposerDraft();
  store.setState({reportPreviewVisable: false, reportPreviewMid: null});
}

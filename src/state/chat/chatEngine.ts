import {deleteMessages} from '@/api/messages';
import type {ClientResult} from '@/api/results';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {apiCall} from '@/core/request/apiCall';
import {FAILED_TEXT} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import {tellMoment} from '@/state/freshness/freshness';
import {removeChatCardSidebarCache} from './chatCardSidebarCache';
import {clearComposer, rescueDraft} from './composerDrafts';
import {createChatCache} from './messages/chatCache';
import {chatKey} from './messages/messageRecords';
import {createMessageLists} from './messages/messageLists';
import {createMessageLoader} from './messages/messageLoader';
import {createAnswerStreams} from './streams/answerStream';
import type {ChatId} from './types';
import {createUnsentQuestions} from './unsentQuestions';

const STOPPED_LATEST_MS = 3000;

/** The messages and the answer streams of all chats, without a screen. The app has one engine for its whole run. */
export function createChatEngine() {
  const lists = createMessageLists();
  const cache = createChatCache(lists);
  const unsent = createUnsentQuestions();
  /** Chats that were deleted, here or elsewhere. */
  const gone = new Set<string>();
  const isGone = (chatId: ChatId) => gone.has(chatKey(chatId));
  const loader = createMessageLoader({
    lists,
    cache,
    isBeingWritten: (chatId, message) => streams.isBeingWritten(chatId, message),
    isGone,
    onOpenAnswer(chatId, answer, isNews) {
      // If it has ended already, its stream does not tell what it has cost.
      if (streams.follow(chatId, answer, isNews) && isNews) tellMoment('charged');
    },
    onServerList: (chatId, messages) => void unsent.compare(chatId, messages),
    onDeletedElsewhere: chatId => forgetDeletedElsewhere(chatId),
  });
  const streams = createAnswerStreams({
    lists,
    cache,
    unsent,
    refreshMessages: loader.refreshMessagesFromServer,
    loadMissing: loader.loadMissing,
    readRecord: loader.readRecord,
  });

  async function stopChatGeneration(chatId: ChatId): Promise<boolean> {
    if (streams.takeBack(chatId)) return true;
    // A connection can stay open and deliver nothing any more. If the stop brings no end of the stream, it is
    // replaced.
    const reconnect = streams.doubt(chatId);
    const timer = setTimeout(reconnect, STOPPED_LATEST_MS);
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
      // After a refusal the answer goes on. Without a network nobody knows.
      if (!reply.noAnswer) clearTimeout(timer);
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
      messages.some(({id, isGenerating}) => isGenerating && ids.includes(String(id)));
    const putBack = lists.deleteMessages(chatId, ids);
    if (isAnswered) await stopChatGeneration(chatId);
    const result = await deleteMessages(Number(chatId), ids);
    if (result.success) cache.saveWhenIdle(chatId);
    else putBack();
    // They may be gone all the same, and only the answer lost.
    if (result.noAnswer) void loader.checkNewest(chatId);
    return result;
  }

  /** The chat is deleted: nothing of it stays, on the device either. */
  async function forgetChat(chatId: ChatId, endDraft = clearComposer): Promise<void> {
    gone.add(chatKey(chatId));
    streams.forget(chatId);
    lists.remove(chatId);
    lists.tell(chatId, []);
    unsent.forget(chatId);
    endDraft(chatId);
    await Promise.all([cache.remove(chatId), removeChatCardSidebarCache(chatId)]);
  }

  /** Whoever deleted it on another device did not see what is being written here. */
  function forgetDeletedElsewhere(chatId: ChatId): void {
    emitCrossPlatformEvent('chat:deletedElsewhere', {chatId});
    void forgetChat(chatId, rescueDraft);
  }

  return {
    lists,
    cache,
    loader,
    streams,
    unsent,
    stopChatGeneration,
    removeMessages,

    /** An answer has ended in this chat, or the user has been away: another device may have written there as well. */
    checkOpenChats(chatId?: ChatId): void {
      for (const id of chatId === undefined ? lists.chatIds() : [chatId]) {
        if (lists.isWatched(id)) void loader.checkNewest(id);
      }
    },

    forgetChat,
    forgetDeletedElsewhere,
    isGone,

    /** Another user signs in: what belongs to the former one goes, on the device as well. */
    forget(): void {
      streams.forget();
      loader.forget();
      unsent.clear();
      lists.clear();
      gone.clear();
      void cache.removeAll();
    },
  };
}

import {emitCrossPlatformEvent} from '@/core/eventBus';
import {isSameId} from '@/core/ids';
import {aText} from '@/core/readers';
import {getCachedDeviceInfoHeaders} from '@/core/request/deviceInfo';
import {GATEWAY_STATUSES, NETWORK_ERROR_TEXT} from '@/core/request/failureText';
import {createRetries} from '@/core/request/retries';
import {noteServerTime} from '@/core/serverClock';
import {notePointsRefusal} from '@/state/credits/refusal';
import {createAskedQuestions} from '../askedQuestions';
import type {ChatCache} from '../messages/chatCache';
import type {MessageLists} from '../messages/messageLists';
import {chatKey} from '../messages/messageRecords';
import type {ChatId, ChatMessage, ChatStreamRequest, EventStream, MessageId, SSEStreamState} from '../types';
import type {UnsentQuestions} from '../unsentQuestions';
import {announceStreamEvent} from './announceStreamEvent';
import {applyStreamEvent, fieldsOf, isMessageId, type ChatStreamEvent} from './applyStreamEvent';
import {
  bumpSSEGeneration,
  clearReconnectTimer,
  closeStream,
  confirmQuestion,
  createChatStream,
  isUnsettled,
  leavesGap,
  receiveText,
  setSSEState,
  stopGlobalSSEStream,
  type ChatStream,
} from './chatStream';
import {openEventStream} from './eventStream';
import {logStreamEvent} from './logStreamEvent';
import {createPendingText, type TextPiece} from './pendingText';
import {buildResumeRequest, buildStreamRequest} from './streamRequest';
import {IDLE_STREAM, nextStreamState} from './streamState';

export const CONTROLLED_RESUME_DELAYS_MS = [1000, 2000, 3000, 5000];

/** Against a backend that has something to say to every resume. */
const MOST_REPLAYS = 10;

const NOT_ENOUGH_POINTS = 40001;

// Pieces of text come many times a second and are written together.
const TEXT_TYPES = new Set(['f', 'i', 't', 'rc']);

// The answer ends here, though not well.
const END_TYPES = new Set(['stopped', 'e', 'violation']);

type Surroundings = {
  lists: MessageLists;
  cache: ChatCache;
  unsent: UnsentQuestions;
  refreshMessages: (chatId: ChatId) => Promise<ChatMessage[]>;
  checkMessages: (chatId: ChatId) => void;
  loadMissing: (chatId: ChatId) => Promise<void>;
};

export type AnswerStreams = ReturnType<typeof createAnswerStreams>;

/** The answer streams of all chats, at most one open per chat, whatever is on the screen. */
export function createAnswerStreams(surroundings: Surroundings) {
  const {lists, cache, checkMessages, loadMissing} = surroundings;
  const chats = new Map<string, ChatStream>();
  let isAppSuspended = false;

  const retries = createRetries();

  /** No answer came: the rest is asked for until somebody is there. */
  function resumeLater(chat: ChatStream): void {
    retries.note(chatKey(chat.chatId), true, () => {
      if (chat.isCutOff && chat.resumeRequest) startGlobalSSEStream(chat.resumeRequest);
    });
  }

  function chatOf(chatId: ChatId): ChatStream {
    const key = chatKey(chatId);
    let chat = chats.get(key);
    if (!chat) {
      chat = createChatStream({
        chatId,
        pendingText: createPendingText(pieces => writeText(chatId, pieces)),
        questions: createAskedQuestions(chatId, surroundings),
      });
      chats.set(key, chat);
    }
    return chat;
  }

  // --- Messages

  function writeText(chatId: ChatId, pieces: TextPiece[]): void {
    lists.updateMessages(chatId, messages =>
      pieces.reduce((written, piece) => applyStreamEvent(written, piece, {chatId}), messages),
    );
  }

  function apply(chat: ChatStream, event: ChatStreamEvent, waitingMessageId?: string | null): void {
    const {chatId, state} = chat;
    // What came earlier stands in the message first: cards take their place from the length of its text.
    chat.pendingText.flush();
    lists.updateMessages(chatId, messages =>
      applyStreamEvent(messages, event, {chatId, currentMid: state.currentMid, waitingMessageId}),
    );
  }

  function receiveEvent(chat: ChatStream, request: ChatStreamRequest, event: ChatStreamEvent): void {
    const before = lists.get(chat.chatId);
    if (TEXT_TYPES.has(event.type ?? '')) {
      receiveText(chat, event);
      // The preview that opens now looks for the report in its message.
      if (event.type === 't' && !isWritingReport(before, event.mid)) chat.pendingText.flush();
    } else {
      logStreamEvent(event, chat.chatId, chat.state.currentMid);
      if (event.type === 'interrupt') emitCrossPlatformEvent('credit_done', {});
      const confirmed = event.type === 'query_message' ? confirmQuestion(chat, request, event) : undefined;
      if (confirmed === request) noteServerTime(aText(fieldsOf(event.v).created_at));
      setSSEState(chat, nextStreamState(chat.state, event));
      apply(chat, event, (confirmed ?? request).waitingMessageId);
      if (leavesGap(chat, event, before)) fillGap(chat);
    }
    if (chat.state.isGenerating) chat.unfinishedMid = chat.state.currentMid;
    else if (END_TYPES.has(event.type ?? '')) chat.unfinishedMid = undefined;
    announceStreamEvent(event, chat.chatId, before);
  }

  function fillGap(chat: ChatStream): void {
    chat.wasReplaced = false;
    void chat.questions.lookUp();
  }

  function finishAnswer(chat: ChatStream): void {
    console.log('[SSE] Stream done for chat', chat.chatId);
    chat.unfinishedMid = undefined;
    apply(chat, {done: true});
    setSSEState(chat, IDLE_STREAM);
    // Writing a long answer to the device would hold up its last words.
    cache.saveWhenIdle(chat.chatId);
  }

  /** Nothing more will come on this connection, nor would on another one. */
  function finishStream(chat: ChatStream): void {
    closeStream(chat);
    chat.pendingText.flush();
    setSSEState(chat, chat.state.isGenerating ? IDLE_STREAM : {});
    chat.replays = 0;
    if (isUnsettled(chat)) void settle(chat);
    else retries.drop(chatKey(chat.chatId));
  }

  /** The "close" of a resume may be that of an earlier answer, with the next answer still behind it. */
  function resumeBehindClose(chat: ChatStream, resumeRequest: ChatStreamRequest): void {
    closeStream(chat);
    chat.pendingText.flush();
    setSSEState(chat, IDLE_STREAM);
    chat.replays += 1;
    startGlobalSSEStream(resumeRequest);
  }

  /**
   * The stream is over, but an answer lacks its end or a question its confirmation: the server's list knows
   * what became of them.
   */
  async function settle(chat: ChatStream): Promise<void> {
    const {unfinishedMid} = chat;
    // From here on the server's text counts.
    chat.unfinishedMid = undefined;
    apply(chat, {done: true});
    const known = new Set(lists.get(chat.chatId).map(({id}) => id));
    const isSettled = await chat.questions.settle();
    if (chat.stream || chat.isStarting) return;
    if (!isSettled) {
      chat.unfinishedMid = unfinishedMid;
      chat.isCutOff = true;
      resumeLater(chat);
      return;
    }
    retries.drop(chatKey(chat.chatId));
    // The question was still on its way when the stream ended, and may be being answered now.
    const last = lists.get(chat.chatId).at(-1);
    const mayGoOn = last && (last.thinking || (last.type === 'SYSTEM' && !known.has(last.id)));
    if (mayGoOn && chat.resumeRequest) startGlobalSSEStream(chat.resumeRequest);
  }

  // --- Connections

  function connect(
    chat: ChatStream,
    request: ChatStreamRequest,
    generation: number,
    deviceHeaders: Record<string, string>,
  ): void {
    const {chatId} = chat;
    const isResume = request.isResume === true;
    const resumeRequest = buildResumeRequest(request);
    const knownEventId = chat.lastEventId;
    let hasOpened = false;
    let hasBroughtEvents = false;

    const isSSEConnectionCurrent = () =>
      !isAppSuspended && chat.generation === generation && chat.stream === stream;
    const ifCurrent =
      <Event extends unknown[]>(handle: (...event: Event) => void) =>
      (...event: Event) => {
        if (isSSEConnectionCurrent()) handle(...event);
      };

    /** Gives whether another attempt will follow. */
    function scheduleControlledResume(reason: string): boolean {
      const delay = CONTROLLED_RESUME_DELAYS_MS[chat.resumeAttempts];
      if (delay === undefined) {
        console.log('[SSE] Controlled resume attempts exhausted for chat', chatId, reason);
        return false;
      }
      chat.resumeAttempts += 1;
      clearReconnectTimer(chat);
      chat.resumeTimer = setTimeout(() => {
        chat.resumeTimer = undefined;
        if (isAppSuspended || chat.generation !== generation) return;
        console.log('[SSE] Controlled resume for chat', chatId, reason);
        startGlobalSSEStream(resumeRequest);
      }, delay);
      return true;
    }

    /** `refusal` is the backend's own word; without one nobody knows whether it got the request. */
    function breakOff(reason: string, refusal?: {code?: number}): void {
      const hasTooFewPoints = refusal?.code === NOT_ENOUGH_POINTS;
      const isAtWork = chat.state.isGenerating || isMessageId(chat.unfinishedMid) || isResume;
      const willResume = !hasTooFewPoints && isAtWork && scheduleControlledResume(reason);
      closeStream(chat);
      setSSEState(chat, {isGenerating: false});
      if (!refusal) chat.isCutOff = true;
      if (!refusal && !willResume) resumeLater(chat);

      if (refusal && chat.questions.isUnconfirmed(request)) {
        chat.questions.refuse(request, hasTooFewPoints ? notePointsRefusal() : NETWORK_ERROR_TEXT);
      } else if (!willResume || (isResume && !hasOpened)) {
        // The resume was to tell whether the question had arrived; it did not get through either.
        chat.questions.giveUp();
      }
    }

    function receive({data, lastEventId}: {data: string; lastEventId: string}): void {
      try {
        const event: unknown = JSON.parse(data);
        if (typeof event !== 'object' || event === null) throw new TypeError('Not an object');
        if (lastEventId) chat.lastEventId = lastEventId;
        const {done, close} = event as ChatStreamEvent;
        // A list that came before this first word may hold half of an answer that has ended since.
        if (chat.listBefore && chat.listBefore !== lists.get(chatId)) checkMessages(chatId);
        chat.listBefore = undefined;
        hasBroughtEvents ||= !close;
        if (done) {
          finishAnswer(chat);
        } else if (close) {
          const wasReplay = isResume && hasBroughtEvents && chat.lastEventId !== knownEventId;
          if (wasReplay && chat.replays < MOST_REPLAYS) resumeBehindClose(chat, resumeRequest);
          else finishStream(chat);
          emitCrossPlatformEvent('credit_done', {});
        } else {
          receiveEvent(chat, request, event as ChatStreamEvent);
        }
      } catch (error) {
        console.error('[SSE] Error parsing event message:', error);
      }
    }

    const stream = openEventStream(buildStreamRequest(request, chat.lastEventId, deviceHeaders), {
      onOpen: ifCurrent(() => {
        console.log('[SSE] Connection opened for chat', chatId);
        hasOpened = true;
        chat.isCutOff = false;
        chat.resumeAttempts = 0;
        chat.questions.accept(request);
        // Without a network a chat may have opened empty. The loader sees to a load that fails again.
        loadMissing(chatId).catch(() => undefined);
      }),
      onMessage: ifCurrent(receive),
      onError: ifCurrent(({status, message}) => {
        console.error('[SSE] Connection error for chat', chatId, status);
        const code = errorCodeOf(message);
        if (code === NOT_ENOUGH_POINTS) console.log('[SSE] Credit not enough for chat', chatId);
        if (status === 401) emitCrossPlatformEvent('session:doubted', {});
        breakOff('after error', GATEWAY_STATUSES.has(status) ? undefined : {code});
      }),
      onException: ifCurrent(({message}) => {
        console.error('[SSE] Exception for chat', chatId, message);
        breakOff('after exception');
      }),
      onEnd: ifCurrent(() => {
        // Without "close" the answer was cut off, however orderly the connection ended.
        if (chat.state.isGenerating) breakOff('after end');
        else finishStream(chat);
      }),
    });
    chat.stream = stream;
    chat.resumeRequest = resumeRequest;
    chat.isSuspended = false;
    if (!isResume) setSSEState(chat, {isGenerating: true});
  }

  function startGlobalSSEStream(request: ChatStreamRequest): void {
    const chat = chatOf(request.chatId);
    const {chatId} = chat;
    const isResume = request.isResume === true;
    if (!isResume) chat.questions.add(request);
    if (isAppSuspended) {
      console.log('[SSE] App is suspended, skip starting stream for chat', chatId);
      if (!isResume) chat.deferred = request;
      return;
    }
    clearReconnectTimer(chat);
    // A start that still waits counts as well, or a resume would overtake the first question of a new chat.
    if (isResume && (chat.stream || chat.isStarting)) {
      console.log('[SSE] Stream already active for chat', chatId, 'skip resume');
      chat.isSuspended = false;
      return;
    }

    const generation = bumpSSEGeneration(chat);
    chat.listBefore ??= lists.get(chatId);
    chat.isStarting = true;
    if (chat.stream) {
      console.log('[SSE] Closing existing stream for chat', chatId);
      closeStream(chat);
      chat.wasReplaced = true;
    }
    console.log('[SSE] Starting stream for chat', chatId, isResume ? '(resume)' : '(new)');

    // A question that the server has already is not asked twice, only followed.
    const wanted = isResume ? request : chat.questions.withoutRepeating(request);
    void Promise.all([wanted, getCachedDeviceInfoHeaders()]).then(([wanted, deviceHeaders]) => {
      const isNewest = chat.generation === generation;
      if (isNewest) chat.isStarting = false;
      if (isNewest && !isAppSuspended) {
        connect(chat, wanted, generation, deviceHeaders);
        return;
      }
      console.log('[SSE] Stream start cancelled for chat', chatId);
      if (isNewest && !isResume) chat.deferred = wanted;
    });
  }

  function setGlobalSSEAppSuspended(isSuspended: boolean): void {
    isAppSuspended = isSuspended;
    if (isSuspended) retries.stop();
    for (const chat of chats.values()) {
      if (isSuspended) {
        clearReconnectTimer(chat);
        chat.resumeAttempts = 0;
      } else if (chat.deferred) {
        const request = chat.deferred;
        chat.deferred = undefined;
        startGlobalSSEStream(request);
      }
    }
  }

  return {
    startGlobalSSEStream,
    stopGlobalSSEStream: (chatId: ChatId): void => stopGlobalSSEStream(chatOf(chatId)),
    setGlobalSSEAppSuspended,

    /** Asks for what is being written in a chat that was opened, unless that is asked for already. */
    follow(chatId: ChatId): void {
      const {resumeRequest, stream, isStarting, resumeTimer} = chatOf(chatId);
      if (resumeRequest && !stream && !isStarting && !resumeTimer) startGlobalSSEStream(resumeRequest);
    },

    /** Gives the function that puts a new connection in the place of the present one, should that still be open. */
    doubt(chatId: ChatId): () => void {
      const chat = chatOf(chatId);
      const {stream} = chat;
      return () => {
        if (!stream || chat.stream !== stream || !chat.resumeRequest) return;
        console.log('[SSE] Dropping a silent connection of chat', chatId);
        closeStream(chat);
        setSSEState(chat, {isGenerating: false});
        startGlobalSSEStream(chat.resumeRequest);
      };
    },

    /** The app leaves the foreground, where no connection lasts. */
    stopAllGlobalSSEStreams(): void {
      setGlobalSSEAppSuspended(true);
      for (const chat of chats.values()) {
        // Also a chat that was only waiting for its next attempt is to be continued on return.
        if (chat.stream || chat.isStarting || chat.isCutOff || isUnsettled(chat)) chat.isSuspended = true;
        chat.isCutOff = false;
        if (!chat.stream) continue;
        console.log('[SSE] Stopping stream for app background, chat', chat.chatId);
        bumpSSEGeneration(chat);
        closeStream(chat);
        chat.pendingText.flush();
        setSSEState(chat, IDLE_STREAM);
      }
    },

    wasGlobalSSEStreamSuspended: (chatId: ChatId): boolean =>
      chats.get(chatKey(chatId))?.isSuspended ?? false,
    clearGlobalSuspendedSSEStream(chatId: ChatId): void {
      chatOf(chatId).isSuspended = false;
    },

    getSSEState: (chatId: ChatId): SSEStreamState => chats.get(chatKey(chatId))?.state ?? IDLE_STREAM,
    setSSEState: (chatId: ChatId, patch: Partial<SSEStreamState>): void => setSSEState(chatOf(chatId), patch),
    subscribeSSEStateInternal(chatId: ChatId, listener: (state: SSEStreamState) => void): () => void {
      const {stateListeners} = chatOf(chatId);
      stateListeners.add(listener);
      return () => stateListeners.delete(listener);
    },

    getEventId: (chatId: ChatId): string | undefined => chats.get(chatKey(chatId))?.lastEventId,
    setEventId(chatId: ChatId, eventId: string): void {
      chatOf(chatId).lastEventId = eventId;
    },
    getEventSource: (chatId: ChatId): EventStream | undefined => chats.get(chatKey(chatId))?.stream,
    setEventSource(chatId: ChatId, stream: EventStream | null): void {
      chatOf(chatId).stream = stream ?? undefined;
    },

    /** Whether the stream still owes this message something, so that its copy here is ahead of the server's. */
    isBeingWritten(chatId: ChatId, {id}: ChatMessage): boolean {
      const chat = chats.get(chatKey(chatId));
      if (!chat) return false;
      return isSameId(chat.unfinishedMid, id) || chat.questions.isShownAs(id);
    },

    /** The session is over; the same user's next one goes on where the answers were cut off. */
    stopAll: (): void => chats.forEach(stopGlobalSSEStream),

    /** Another user signs in: nothing of the former one goes on. */
    forget(): void {
      for (const chat of chats.values()) {
        stopGlobalSSEStream(chat);
        // Now, while his messages are still here to go with it.
        chat.pendingText.flush();
        chat.listBefore = undefined;
        chat.questions.forget();
        chat.unfinishedMid = undefined;
        chat.lastEventId = undefined;
        chat.isSuspended = false;
      }
    },
  };
}

const isWritingReport = (messages: ChatMessage[], mid: MessageId | undefined): boolean =>
  messages.findLast(({id}) => isSameId(id, mid))?.report_generating === true;

function errorCodeOf(body: string): number | undefined {
  try {
    return Number(fieldsOf(JSON.parse(body)).code);
  } catch {
    return undefined;
  }
}

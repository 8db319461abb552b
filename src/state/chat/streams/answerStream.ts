import {emitCrossPlatformEvent} from '@/core/eventBus';
import {getCachedDeviceInfoHeaders} from '@/core/request/deviceInfo';
import {errorTextOf, FAILED_TEXT, GATEWAY_STATUSES, goneText} from '@/core/request/failureText';
import {createRetries} from '@/core/request/retries';
import {whenIdle} from '@/core/whenIdle';
import {notePointsRefusal} from '@/state/credits/refusal';
import {tellMoment} from '@/state/freshness/freshness';
import {createAskedQuestions} from '../askedQuestions';
import {beginHandOver} from '../handOver';
import type {ChatCache} from '../messages/chatCache';
import type {MessageLists} from '../messages/messageLists';
import {chatKey, findOpenAnswer} from '../messages/messageRecords';
import type {ChatId, ChatMessage, ChatStreamRequest, EventStream, SSEStreamState} from '../types';
import type {UnsentQuestions} from '../unsentQuestions';
import {applyStreamEvent, fieldsOf, type ChatStreamEvent} from './applyStreamEvent';
import {createChatStream, move, setSSEState, stopGlobalSSEStream, type ChatStream} from './chatStream';
import {openEventStream} from './eventStream';
import {createFinishedReports} from './finishedReports';
import {createPendingText} from './pendingText';
import {findParked, findSurplus} from './places';
import {applyEvent, receiveEvent} from './receiveEvent';
import {isConnected, isInterrupted} from './standing';
import {buildResumeRequest, buildStreamRequest} from './streamRequest';
import {IDLE_STREAM} from './streamState';

export const CONTROLLED_RESUME_DELAYS_MS = [1000, 2000, 3000, 5000];

/** After so long a parked stream takes the place of another one, so that its title and its cards arrive, too. */
const TURN_MS = 10_000;

const TELL_LATEST_MS = 500;

/** A backend may answer every resume with something and a "close". After so many the answer counts as ended. */
const MOST_REPLAYS = 10;

const NOT_ENOUGH_POINTS = 40001;

type Surroundings = {
  lists: MessageLists;
  cache: ChatCache;
  unsent: UnsentQuestions;
  refreshMessages: (chatId: ChatId) => Promise<ChatMessage[]>;
  loadMissing: (chatId: ChatId) => Promise<void>;
  readRecord: (chatId: ChatId, message: ChatMessage) => Promise<ChatMessage | undefined>;
};

/** The backend's own word against a request. */
type Refusal = {reason: string; isFinal: boolean; lacksPoints?: boolean};

/**
 * The answer streams of all chats, whatever is on the screen. Each chat has one at most, and a few hold a connection;
 * `standing.ts` tells where a stream can stand and what takes it elsewhere.
 */
export function createAnswerStreams(surroundings: Surroundings) {
  const {lists, cache, loadMissing, readRecord} = surroundings;
  const chats = new Map<string, ChatStream>();
  let isAppSuspended = false;
  /** Of the newest request: what is resumed much later would come with a token that has expired. */
  let session: Pick<ChatStreamRequest, 'accessToken' | 'userId'> | undefined;
  let turnTimer: ReturnType<typeof setTimeout> | undefined;

  const retries = createRetries();

  function chatOf(chatId: ChatId): ChatStream {
    const key = chatKey(chatId);
    let chat = chats.get(key);
    if (!chat) {
      const write = (messages: ChatMessage[], piece: ChatStreamEvent) =>
        applyStreamEvent(messages, piece, {chatId});
      chat = createChatStream({
        chatId,
        pendingText: createPendingText(pieces =>
          lists.updateMessages(chatId, messages => pieces.reduce(write, messages)),
        ),
        questions: createAskedQuestions(chatId, surroundings),
      });
      chats.set(key, chat);
    }
    return chat;
  }

  // --- Places

  const isInView = ({chatId}: ChatStream) => lists.isWatched(chatId);

  function makeRoom(): void {
    for (const chat of findSurplus([...chats.values()], isInView)) {
      console.log('[SSE] Parking stream for chat', chat.chatId);
      chat.pendingText.flush();
      move(chat, 'crowdedOut');
    }
    wakeParked();
  }

  /** Parked streams go on in free places, and else take turns. */
  function wakeParked(): void {
    clearTimeout(turnTimer);
    if (isAppSuspended) return;
    const {parked, free} = findParked([...chats.values()], isInView);
    const next = parked[free];
    if (next) turnTimer = setTimeout(() => resume(next), TURN_MS);
    parked.slice(0, free).forEach(resume);
  }

  // --- The life of one stream

  const openAnswerOf = ({chatId}: ChatStream) => findOpenAnswer(lists.get(chatId));

  /** An answer lacks its end, or a question its confirmation. */
  const isUnsettled = (chat: ChatStream): boolean =>
    chat.state.isGenerating || openAnswerOf(chat) !== undefined || chat.questions.isOpen();

  function resume(chat: ChatStream): void {
    if (chat.resumeRequest) startGlobalSSEStream({...chat.resumeRequest, ...session});
    else move(chat, 'over');
  }

  /** No answer came: the rest is asked for until somebody is there. */
  function resumeLater(chat: ChatStream): void {
    move(chat, 'unanswered');
    retries.note(chatKey(chat.chatId), true, () => {
      if (chat.standing === 'lost') resume(chat);
    });
  }

  function finishAnswer(chat: ChatStream): void {
    console.log('[SSE] Stream done for chat', chat.chatId);
    applyEvent(lists, chat, {done: true});
    setSSEState(chat, IDLE_STREAM);
    // Writing a long answer to the device would hold up its last words.
    cache.saveWhenIdle(chat.chatId);
  }

  /** Nothing more will come on this connection, nor would on another one. */
  function finishStream(chat: ChatStream): void {
    move(chat, 'over');
    chat.pendingText.flush();
    if (isUnsettled(chat)) void settle(chat);
    else {
      chat.replays = 0;
      endAnswer(chat);
    }
    wakeParked();
  }

  /**
   * Nothing more will come of the answer, however it ended. Its last words show first. What else it may have changed
   * is read in the first quiet moment after them.
   */
  function endAnswer(chat: ChatStream): void {
    retries.drop(chatKey(chat.chatId));
    setSSEState(chat, IDLE_STREAM);
    applyEvent(lists, chat, {done: true});
    // Most chats that are opened have nothing under way.
    if (!chat.owesEnd) return;
    chat.owesEnd = false;
    const {chatId} = chat;
    const at = Date.now();
    const question = lists.get(chatId).findLast(({type, waiting}) => type === 'USER' && !waiting);
    const companyIds = question?.quotes?.map(({id}) => id);
    const tell = () => {
      emitCrossPlatformEvent('credit_done', {});
      tellMoment('answerEnded', {chatId, companyIds, at});
    };
    whenIdle(tell, TELL_LATEST_MS, 0);
  }

  function replay(chat: ChatStream): void {
    if (chat.replays === MOST_REPLAYS) return endAnswer(chat);
    chat.replays += 1;
    resume(chat);
  }

  /** The "close" of a resume may be that of an earlier answer, with the next answer still behind it. */
  function resumeBehindClose(chat: ChatStream): void {
    move(chat, 'over');
    chat.pendingText.flush();
    if (!isUnsettled(chat)) endAnswer(chat);
    replay(chat);
  }

  /**
   * The stream is over, but an answer lacks its end or a question its confirmation: the server's list knows
   * what became of them.
   */
  async function settle(chat: ChatStream): Promise<void> {
    const {movedAt} = chat;
    // From here on the server's text counts.
    chat.lastEventId = undefined;
    const isSettled = await chat.questions.settle();
    // The list may have ended in an answer that is still being written.
    if (chat.movedAt !== movedAt) return;
    if (isSettled) endAnswer(chat);
    else resumeLater(chat);
  }

  /** The connection is lost, or the request was refused. */
  function breakOff(chat: ChatStream, request: ChatStreamRequest, refusal?: Refusal): void {
    const isResume = request.isResume === true;
    const wasOpening = chat.standing !== 'open';
    const isWorthMore = (chat.state.isGenerating || isResume) && !refusal?.isFinal;
    const delay = isWorthMore ? CONTROLLED_RESUME_DELAYS_MS[chat.resumeAttempts] : undefined;
    const willResume = delay !== undefined;
    if (isWorthMore && !willResume)
      console.log('[SSE] Controlled resume attempts exhausted for chat', chat.chatId);
    if (willResume) {
      move(chat, 'broke');
      chat.resumeAttempts += 1;
      chat.resumeTimer = setTimeout(() => {
        console.log('[SSE] Controlled resume for chat', chat.chatId);
        resume(chat);
      }, delay);
    } else if (refusal && !(isWorthMore && isUnsettled(chat))) {
      move(chat, 'over');
      endAnswer(chat);
    } else resumeLater(chat);

    if (refusal && chat.questions.isUnconfirmed(request)) {
      chat.questions.refuse(request, refusal.reason);
      setSSEState(chat, IDLE_STREAM);
    } else if (!willResume || (isResume && wasOpening)) {
      // The resume was to tell whether the question had arrived; it did not get through either.
      void returnQuestions(chat);
    }
    wakeParked();
  }

  /** What the user asked, and the server does not have, is his again. He may ask something else meanwhile. */
  async function returnQuestions(chat: ChatStream): Promise<void> {
    const areReturned = await chat.questions.giveUp();
    if (areReturned && !openAnswerOf(chat)) setSSEState(chat, IDLE_STREAM);
  }

  /** Puts a new connection in the place of one that brings nothing any more. */
  function replaceSilent(chat: ChatStream): void {
    if (!chat.resumeRequest || !move(chat, 'quiet')) return;
    console.log('[SSE] Dropping a silent connection of chat', chat.chatId);
    prepare(chat, {...chat.resumeRequest, ...session});
  }

  // --- Connections

  function connect(
    chat: ChatStream,
    request: ChatStreamRequest,
    deviceHeaders: Record<string, string>,
  ): void {
    const {chatId} = chat;
    const isResume = request.isResume === true;
    const knownEventId = chat.lastEventId;
    const knownAnswer = openAnswerOf(chat)?.id;
    const isFinished = createFinishedReports(message => readRecord(chatId, message));
    let hasBroughtEvents = false;

    const ifCurrent =
      <Event extends unknown[]>(handle: (...event: Event) => void) =>
      (...event: Event) => {
        if (!isAppSuspended && chat.stream === stream) handle(...event);
      };

    function receive({data, lastEventId}: {data: string; lastEventId: string}): void {
      try {
        const event: unknown = JSON.parse(data);
        if (typeof event !== 'object' || event === null) throw new TypeError('Not an object');
        if (lastEventId) chat.lastEventId = lastEventId;
        chat.resumeAttempts = 0;
        const {done, close} = event as ChatStreamEvent;
        hasBroughtEvents ||= !close;
        chat.owesEnd ||= !close;
        if (done) {
          finishAnswer(chat);
        } else if (close) {
          // Without an event, a list may have brought an answer that began behind this "close".
          const hasNews = hasBroughtEvents
            ? chat.lastEventId !== knownEventId
            : openAnswerOf(chat)?.id !== knownAnswer;
          if (isResume && hasNews && chat.replays < MOST_REPLAYS) resumeBehindClose(chat);
          else finishStream(chat);
        } else {
          receiveEvent(lists, chat, request, event as ChatStreamEvent, isFinished);
        }
      } catch (error) {
        console.error('[SSE] Error parsing event message:', error);
      }
    }

    const stream = openEventStream(buildStreamRequest(request, chat.lastEventId, deviceHeaders), {
      onOpen: ifCurrent(() => {
        console.log('[SSE] Connection opened for chat', chatId);
        move(chat, 'opened');
        chat.questions.accept(request);
        makeRoom();
        // Without a network a chat may have opened empty. The loader sees to a load that fails again.
        loadMissing(chatId).catch(() => undefined);
      }),
      onMessage: ifCurrent(receive),
      onError: ifCurrent(({status, message}) => {
        console.error('[SSE] Connection error for chat', chatId, status);
        if (status === 401) emitCrossPlatformEvent('session:doubted', {});
        const refusal = GATEWAY_STATUSES.has(status) ? undefined : readRefusal(status, message);
        if (refusal?.lacksPoints) console.log('[SSE] Credit not enough for chat', chatId);
        breakOff(chat, request, refusal);
      }),
      onException: ifCurrent(({message}) => {
        console.error('[SSE] Exception for chat', chatId, message);
        breakOff(chat, request);
      }),
      onSilence: ifCurrent(() => {
        if (chat.standing === 'open') replaceSilent(chat);
        else breakOff(chat, request);
      }),
      onEnd: ifCurrent(() => {
        // Without "close" the answer was cut off, however orderly the connection ended.
        if (chat.state.isGenerating) breakOff(chat, request);
        else finishStream(chat);
      }),
    });
    chat.stream = stream;
    chat.resumeRequest = buildResumeRequest(request);
    chat.unsentRequest = undefined;
    if (!isResume) {
      chat.owesEnd = true;
      setSSEState(chat, {isGenerating: true});
    }
    makeRoom();
  }

  /** Before a question about a buyer goes out, the assistant has to have what he has written. */
  async function handOver(chat: ChatStream, {waitingMessageId: id}: ChatStreamRequest): Promise<void> {
    const {chatId, movedAt} = chat;
    const task = id ? beginHandOver(chatId) : undefined;
    if (!task) return;
    const note = (changes: Partial<ChatMessage>) =>
      lists.updateMessages(chatId, messages =>
        messages.map(message => (message.id === id ? {...message, ...changes} : message)),
      );
    note({ali_inquirer_id: task.aliInquirerId});
    // The next question waits for the answer to this one.
    setSSEState(chat, {isGenerating: true});
    const lacks = await task.lacks;
    if (chat.movedAt === movedAt) note(lacks);
  }

  function prepare(chat: ChatStream, request: ChatStreamRequest): void {
    const {movedAt} = chat;
    const {isGenerating} = chat.state;
    // A question that the server has already is not asked twice, only followed.
    const checked = request.isResume ? request : chat.questions.withoutRepeating(request);
    const ready = [checked, getCachedDeviceInfoHeaders(), handOver(chat, request)] as const;
    void Promise.all(ready).then(([wanted, deviceHeaders]) => {
      if (wanted && chat.unsentRequest === request) chat.unsentRequest = wanted;
      if (chat.movedAt !== movedAt) console.log('[SSE] Stream start cancelled for chat', chat.chatId);
      else if (wanted) connect(chat, wanted, deviceHeaders);
      else {
        setSSEState(chat, {isGenerating});
        chat.unsentRequest = undefined;
        chat.resumeRequest = buildResumeRequest(request);
        breakOff(chat, request);
      }
    });
  }

  function startGlobalSSEStream(request: ChatStreamRequest): void {
    const chat = chatOf(request.chatId);
    const {chatId} = chat;
    const isResume = request.isResume === true;
    session = {accessToken: request.accessToken, userId: request.userId};
    if (!isResume) {
      chat.questions.add(request);
      chat.unsentRequest = request;
    }
    if (isAppSuspended) {
      console.log('[SSE] App is suspended, skip starting stream for chat', chatId);
      if (!isResume) move(chat, 'left');
      return;
    }
    if (!move(chat, isResume ? 'followed' : 'asked')) {
      console.log('[SSE] Stream already active for chat', chatId, 'skip resume');
      return;
    }
    console.log('[SSE] Starting stream for chat', chatId, isResume ? '(resume)' : '(new)');
    const open = openAnswerOf(chat);
    // Nothing has cut off an answer that waited for the user's.
    const isCutOff = !request.resume_value || undefined;
    // Also an answer that an earlier session or run of the app has left unfinished.
    if (open) setSSEState(chat, {isGenerating: true, isInterrupted: isCutOff, currentMid: open.id});
    prepare(chat, request);
  }

  function setGlobalSSEAppSuspended(isSuspended: boolean): void {
    isAppSuspended = isSuspended;
    if (isSuspended) {
      retries.stop();
      clearTimeout(turnTimer);
      return;
    }
    for (const chat of chats.values()) {
      if (!move(chat, 'returned')) continue;
      if (chat.unsentRequest) startGlobalSSEStream(chat.unsentRequest);
    }
    wakeParked();
  }

  return {
    startGlobalSSEStream,
    stopGlobalSSEStream: (chatId: ChatId): void => stopGlobalSSEStream(chatOf(chatId)),
    setGlobalSSEAppSuspended,

    /**
     * A list has ended in an answer that may be incomplete: its stream has yet to tell. A stream that is over has told,
     * unless the answer has gone on since. Gives false where no stream was ever asked for: somebody else asks there.
     */
    follow(chatId: ChatId, answer: ChatMessage, isNews: boolean): boolean {
      const chat = chatOf(chatId);
      const {standing} = chat;
      if (standing === 'idle' && !(isNews && chat.resumeRequest)) return false;
      // The list is ahead of the last event. What came behind that would stand in the text twice.
      if (!isConnected(standing) && !openAnswerOf(chat)) chat.lastEventId = undefined;
      lists.updateMessages(chatId, messages =>
        messages.map(message => (message.id === answer.id ? {...message, isGenerating: true} : message)),
      );
      if (isInterrupted(standing)) setSSEState(chat, {isGenerating: true, currentMid: answer.id});
      if (!isConnected(standing) && standing !== 'resuming') replay(chat);
      return true;
    },

    /** Gives a question back that has yet to leave. False where there is none. */
    takeBack(chatId: ChatId): boolean {
      const chat = chatOf(chatId);
      const {unsentRequest: request} = chat;
      if (!request?.waitingMessageId || !chat.questions.isUnconfirmed(request)) return false;
      stopGlobalSSEStream(chat);
      chat.questions.refuse(request, '已停止，问题尚未发送');
      return true;
    },

    /** Gives the function that asks on a new connection what has become of the answer, if there is none by then. */
    doubt(chatId: ChatId): () => void {
      const chat = chatOf(chatId);
      const {stream} = chat;
      return () => {
        if (chat.stream !== stream) return;
        if (stream) replaceSilent(chat);
        else resume(chat);
      };
    },

    /** The app leaves the foreground, where no connection lasts. */
    stopAllGlobalSSEStreams(): void {
      setGlobalSSEAppSuspended(true);
      for (const chat of chats.values()) {
        chat.resumeAttempts = 0;
        if (chat.standing === 'idle' && !isUnsettled(chat)) continue;
        if (!move(chat, 'left')) continue;
        console.log('[SSE] Stopping stream for app background, chat', chat.chatId);
        chat.pendingText.flush();
      }
    },

    wasGlobalSSEStreamSuspended: (chatId: ChatId): boolean =>
      chats.get(chatKey(chatId))?.standing === 'suspended',
    clearGlobalSuspendedSSEStream(chatId: ChatId): void {
      const chat = chatOf(chatId);
      if (chat.standing === 'suspended') move(chat, 'over');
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
      const chat = chatOf(chatId);
      move(chat, stream ? 'asked' : 'over');
      chat.stream = stream ?? undefined;
    },

    /** Whether the stream goes on with this message where it stands, so that its copy here counts. */
    isBeingWritten(chatId: ChatId, message: ChatMessage): boolean {
      const chat = chats.get(chatKey(chatId));
      if (!chat) return false;
      const isOpen = chat.lastEventId !== undefined && openAnswerOf(chat) === message;
      return isOpen || chat.questions.isShownAs(message.id);
    },

    /** The session is over; the same user's next one goes on where the answers were cut off. */
    stopAll: (): void => chats.forEach(stopGlobalSSEStream),

    /** The chat is deleted, or none is given and another user signs in: nothing of it goes on. */
    forget(chatId?: ChatId): void {
      for (const chat of chatId === undefined ? chats.values() : [chatOf(chatId)]) {
        stopGlobalSSEStream(chat);
        // Written now, so that it is removed together with the messages.
        chat.pendingText.flush();
        chat.questions.forget();
        chat.lastEventId = undefined;
      }
    },
  };
}

function readRefusal(status: number, body: string): Refusal {
  let told: unknown;
  try {
    told = JSON.parse(body);
  } catch {
    // The body is empty or an error page, so only the status counts.
  }
  if (Number(fieldsOf(told).code) === NOT_ENOUGH_POINTS)
    return {reason: notePointsRefusal(), isFinal: true, lacksPoints: true};
  if (status === 404) return {reason: goneText('对话', true), isFinal: true};
  return {reason: status === 401 ? FAILED_TEXT : errorTextOf(told), isFinal: false};
}

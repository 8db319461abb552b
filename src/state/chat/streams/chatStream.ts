import {isSameId} from '@/core/ids';
import {isSameValue} from '@/core/sameValue';
import type {AskedQuestions} from '../askedQuestions';
import {findOpenAnswer} from '../messages/messageRecords';
import type {ChatId, ChatMessage, ChatStreamRequest, EventStream, MessageId, SSEStreamState} from '../types';
import {fieldsOf, isMessageId, type ChatStreamEvent, type KnownEvent} from './applyStreamEvent';
import type {PendingText} from './pendingText';
import {isInterrupted, nextStanding, type Happening, type Standing} from './standing';
import {IDLE_STREAM, nextStreamState} from './streamState';

/** What is known of the answer stream of one chat, whether it is open or not. */
export type ChatStream = {
  readonly chatId: ChatId;
  readonly pendingText: PendingText;
  readonly questions: AskedQuestions;
  /** Only `move` changes it. */
  standing: Standing;
  /** Rises with every change of the standing, over all chats. */
  movedAt: number;
  /** What the standing holds: its connection, or the wait for its next attempt. */
  stream?: EventStream;
  resumeTimer?: ReturnType<typeof setTimeout>;

  /** What the screens are told. */
  state: SSEStreamState;
  readonly stateListeners: Set<(state: SSEStreamState) => void>;

  lastEventId?: string;
  /** Asks for the rest of what the newest connection was opened for. */
  resumeRequest?: ChatStreamRequest;
  /** Asked and not sent yet. In the background it waits for the app's return. */
  unsentRequest?: ChatStreamRequest;
  resumeAttempts: number;
  /** Resumes in a row that brought events and then "close". */
  replays: number;
  /** An answer was asked for or has brought something, and nobody has been told yet that it is over. */
  owesEnd: boolean;
};

export const createChatStream = (
  parts: Pick<ChatStream, 'chatId' | 'pendingText' | 'questions'>,
): ChatStream => ({
  ...parts,
  standing: 'idle',
  movedAt: 0,
  state: IDLE_STREAM,
  stateListeners: new Set(),
  resumeAttempts: 0,
  replays: 0,
  owesEnd: false,
});

let moves = 0;

/**
 * Takes the stream to where it stands now, and gives whether that is another place. Nothing outlasts its standing but
 * a connection that has opened: what waits for something compares `movedAt` before and after.
 */
export function move(chat: ChatStream, happening: Happening): boolean {
  const standing = nextStanding(chat.standing, happening);
  if (!standing) return false;
  if (happening !== 'opened') {
    clearTimeout(chat.resumeTimer);
    closeStream(chat);
  }
  chat.standing = standing;
  chat.movedAt = ++moves;
  setSSEState(chat, {isInterrupted: isInterrupted(standing) || undefined});
  return true;
}

export function setSSEState(chat: ChatStream, patch: Partial<SSEStreamState>): void {
  const state = {...chat.state, ...patch};
  // Every row of a chat may listen: pieces of text must not wake them all.
  if (isSameValue(state, chat.state)) return;
  chat.state = state;
  for (const listener of chat.stateListeners) {
    try {
      listener(state);
    } catch (error) {
      console.error('[ChatContext] Error in SSE state listener:', error);
    }
  }
}

function closeEventSourceSafely(stream: EventStream): void {
  try {
    stream.close();
  } catch (error) {
    console.error('[SSE] Failed to close EventSource:', error);
  }
}

function closeStream(chat: ChatStream): void {
  const {stream} = chat;
  chat.stream = undefined;
  if (stream) closeEventSourceSafely(stream);
}

/** Nothing of this chat's stream counts any more, nor is it asked for again. */
export function stopGlobalSSEStream(chat: ChatStream): void {
  chat.resumeAttempts = 0;
  chat.resumeRequest = undefined;
  chat.unsentRequest = undefined;
  if (!move(chat, 'over')) return;
  console.log('[SSE] Stopping stream for chat', chat.chatId);
  setSSEState(chat, IDLE_STREAM);
}

/** Text is written with the next beat. */
export function receiveText(chat: ChatStream, event: KnownEvent): void {
  const hasFallback = event.type === 'f' || event.type === 'i';
  const mid = isMessageId(event.mid) || !hasFallback ? event.mid : chat.state.currentMid;
  const v = event.v === null || event.v === undefined ? '' : String(event.v);
  setSSEState(chat, nextStreamState(chat.state, event));
  if (!isMessageId(mid) || (hasFallback && !v)) return;
  chat.pendingText.add({type: event.type, mid, v});
}

/** Gives what the user asked when the event confirms a question of this device. */
export function confirmQuestion(chat: ChatStream, request: ChatStreamRequest, {v}: ChatStreamEvent) {
  const {id, message} = fieldsOf(v);
  return isMessageId(id) ? chat.questions.confirm(request, message) : undefined;
}

/** The stream goes on behind something that it will not bring any more: the server's list has it. */
export function leavesGap(chat: ChatStream, {type, v}: ChatStreamEvent, before: ChatMessage[]): boolean {
  // The next question comes, and the answer before it has no end yet.
  if (type === 'query_message') return findOpenAnswer(before) !== undefined;
  if (type !== 'response_message') return false;
  // The answer comes without its question: that was confirmed while nobody listened, or asked elsewhere.
  const {id} = fieldsOf(v);
  const isNew = !before.some(message => isSameId(message.id, id as MessageId));
  return chat.questions.isOpen() || (isNew && before.at(-1)?.type !== 'USER');
}

import {isSameId} from '@/core/ids';
import {aText} from '@/core/readers';
import {noteServerTime} from '@/core/serverClock';
import type {MessageLists} from '../messages/messageLists';
import type {ChatMessage, ChatStreamRequest, MessageId} from '../types';
import {announceStreamEvent, isKnown} from './announceStreamEvent';
import {applyStreamEvent, fieldsOf, type ChatStreamEvent, type StreamEventType} from './applyStreamEvent';
import {confirmQuestion, leavesGap, receiveText, setSSEState, type ChatStream} from './chatStream';
import {nextStreamState} from './streamState';

// Pieces of text come many times a second and are written together.
const TEXT_TYPES: ReadonlySet<StreamEventType> = new Set(['f', 'i', 't', 'rc']);

/** A resume first brings what was missed, and with it the end of a report that is finished. */
const MISSED_MS = 1000;

export function applyEvent(
  lists: MessageLists,
  chat: ChatStream,
  event: ChatStreamEvent,
  waitingMessageId?: string | null,
): void {
  const {chatId, state} = chat;
  // What came earlier stands in the message first: cards take their place from the length of its text.
  chat.pendingText.flush();
  lists.updateMessages(chatId, messages =>
    applyStreamEvent(messages, event, {chatId, currentMid: state.currentMid, waitingMessageId}),
  );
}

/** Takes in one event of an answer: for the chat's messages, for what is known of its stream, and for the other screens. */
export function receiveEvent(
  lists: MessageLists,
  chat: ChatStream,
  request: ChatStreamRequest,
  event: ChatStreamEvent,
  isFinished: (message: ChatMessage) => Promise<boolean>,
): void {
  if (!isKnown(event)) {
    console.log('[SSE] Unknown event type:', event.type, chat.chatId);
    return;
  }
  const before = lists.get(chat.chatId);
  if (TEXT_TYPES.has(event.type)) {
    receiveText(chat, event);
    // The preview that opens now looks for the report in its message.
    if (event.type === 't' && !findWritingReport(before, event.mid)) chat.pendingText.flush();
  } else {
    const confirmed = event.type === 'query_message' ? confirmQuestion(chat, request, event) : undefined;
    if (confirmed === request) noteServerTime(aText(fieldsOf(event.v).created_at));
    setSSEState(chat, nextStreamState(chat.state, event));
    applyEvent(lists, chat, event, (confirmed ?? request).waitingMessageId);
    if (leavesGap(chat, event, before)) void chat.questions.lookUp();
  }
  const announce = () =>
    announceStreamEvent(event, {chatId: chat.chatId, currentMid: chat.state.currentMid}, before);
  // Only a report that is still being written opens by itself.
  const findWriting = () => findWritingReport(lists.get(chat.chatId), event.mid);
  const announceIfWriting = async () => {
    const message = findWriting();
    if (message && !(await isFinished(message)) && findWriting()) announce();
  };
  if (event.type === 't' && request.isResume) setTimeout(() => void announceIfWriting(), MISSED_MS);
  else announce();
}

function findWritingReport(messages: ChatMessage[], mid: MessageId | undefined): ChatMessage | undefined {
  const message = messages.findLast(({id}) => isSameId(id, mid));
  return message?.report_generating ? message : undefined;
}

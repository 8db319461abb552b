import type {CallMessage} from '../protocol';
import {deliver, type CallOptions} from './deliver';
import {isPassing, OneTalkError} from './OneTalkError';
import {generateRequestId, takePendingCall, type PendingCalls} from './pendingCalls';

const TIMEOUT_MS = 15_000;
/** What waits for the page's own messages and cards. A call that gets ahead has its whole time again. */
const LONG_TIMEOUTS_MS: Readonly<Record<string, number>> = {
  untilListGrows: 60_000,
  loadSessionDetail: 60_000,
  scrollLoadHistory: 60_000,
  scrollLoadHistoryToTop: 120_000,
  getCustomerDetailInfo: 60_000,
  extractTransferHistory: 60_000,
  sendMessage: 60_000,
  uploadImageFromComputer: 120_000,
};

export interface PageLine {
  /** Read anew at every attempt. */
  options(): CallOptions;
  calls: PendingCalls;
}

export interface Call {
  method: string;
  params?: unknown;
}

/** A call that has left its turn. */
export interface StartedCall {
  answer: Promise<unknown>;
  /** It has told of its progress, and has yet to answer. */
  isGoingOn?: boolean;
}

/** Ends once the page has no more need of the call's turn: with the answer, or long before it. */
export async function startCall({method, params}: Call, {options, calls}: PageLine): Promise<StartedCall> {
  const id = generateRequestId();
  const message: CallMessage = {id, type: 'CALL', method, params};
  let leaveTurn!: (isGoingOn?: boolean) => void;
  const turnEnds = new Promise<boolean | undefined>(resolve => (leaveTurn = resolve));
  const answer = new Promise((resolve, reject) => calls.waiting.set(id, {resolve, reject, leaveTurn}));
  // Whoever waits for the turn first comes to the answer a moment later.
  answer.catch(() => undefined);
  try {
    await deliver(JSON.stringify(message), options());
  } catch (failure) {
    takePendingCall(id, calls);
    // The next page tells when it has its list.
    if (isPassing(failure) && calls.list === 'there') calls.list = 'awaited';
    console.warn(`[OneTalk:callOneTalk] Could not deliver ${method}:`, failure);
    throw failure;
  }

  const timeoutMs = LONG_TIMEOUTS_MS[method] ?? TIMEOUT_MS;
  const giveUp = () => {
    console.warn(`[OneTalk:callOneTalk] Call ${method} (${id}) timed out after ${timeoutMs}ms`);
    takePendingCall(id, calls)?.reject(new OneTalkError(`Call ${method} timed out`, 'TIMEOUT'));
  };
  const entry = calls.waiting.get(id);
  if (entry) {
    entry.prolong = () => {
      clearTimeout(entry.timer);
      entry.timer = setTimeout(giveUp, timeoutMs);
    };
    entry.prolong();
  }
  return {isGoingOn: await turnEnds, answer};
}

import type {ResultMessage} from '../protocol';
import {createLane, type Lane} from './lane';
import {OneTalkError} from './OneTalkError';

interface PendingCall {
  resolve(result: unknown): void;
  reject(failure: unknown): void;
  timer?: ReturnType<typeof setTimeout>;
}

/** The calls of one host, and what they know of its page. */
export interface PendingCalls {
  /** By call id. Who takes an entry out settles it. */
  readonly waiting: Map<string, PendingCall>;
  /** The page has one list and one open conversation, so calls take turns. */
  readonly turns: Lane;
  /** Pulls of a whole history run beside the turns, one at a time. */
  readonly pulls: Lane;
  /** How many documents the page has shown. */
  documents: number;
  /** A call that timed out, at which the page may still be working. */
  straggler?: {id: string; ended: Promise<void>; end(): void};
  /** A row may have been clicked whose conversation was never seen to come. */
  isOpeningInDoubt: boolean;
}

export const createPendingCalls = (): PendingCalls => ({
  waiting: new Map(),
  turns: createLane(),
  pulls: createLane(),
  documents: 0,
  isOpeningInDoubt: false,
});

export const generateRequestId = (): string => `${Date.now()}-${Math.random().toString(16).slice(2)}`;

export function takePendingCall(id: string, calls: PendingCalls): PendingCall | undefined {
  const call = calls.waiting.get(id);
  calls.waiting.delete(id);
  clearTimeout(call?.timer);
  return call;
}

/** Settles the call that a result answers. */
export function handleResultMessage({id, ok, result, error}: ResultMessage, calls: PendingCalls): void {
  if (calls.straggler?.id === id) calls.straggler.end();

  const call = takePendingCall(id, calls);
  if (!call) {
    console.warn('[OneTalk:handleResultMessage] No pending call found for ID:', id);
  } else if (ok) {
    call.resolve(result);
  } else {
    const {code, message} = error ?? {code: 'UNKNOWN', message: 'Unknown error'};
    // That no conversation is open is an answer like any other.
    const log = code === 'DOM_NOT_READY' ? console.debug : console.warn;
    log('[OneTalk:handleResultMessage] Call failed:', message);
    call.reject(new OneTalkError(message, code));
  }
}

/** The page has loaded anew: whatever the former document was busy with is over. */
export function noteNewDocument(calls: PendingCalls): void {
  calls.documents += 1;
  calls.straggler?.end();
}

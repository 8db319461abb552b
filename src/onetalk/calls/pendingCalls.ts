import type {ResultMessage} from '../protocol';
import {createLane, type Lane} from './lane';
import {OneTalkError, PAGE_GONE} from './OneTalkError';

interface PendingCall {
  resolve(result: unknown): void;
  reject(failure: unknown): void;
  /** The page no longer needs the call's turn. It may go on for long. */
  leaveTurn(isGoingOn?: boolean): void;
  /** Gives the call its whole time again. */
  prolong?(): void;
  timer?: ReturnType<typeof setTimeout>;
}

/** The calls of one host, and what they know of its page. */
export interface PendingCalls {
  /** By call id. Who takes an entry out settles it. */
  readonly waiting: Map<string, PendingCall>;
  /** The page has one list and one editor, so calls take turns. */
  readonly turns: Lane;
  /** Pulls of a whole history run beside the turns, one at a time. */
  readonly pulls: Lane;
  /** Whether the present document has its list. Without one it can answer nothing. */
  list: 'awaited' | 'there' | 'signedOut';
  readonly listWaits: Set<() => void>;
  /** How many rows the page was told to click. */
  openings: number;
  /** Nobody hears the page any more. */
  isOver: boolean;
}

export const createPendingCalls = (): PendingCalls => ({
  waiting: new Map(),
  turns: createLane(),
  pulls: createLane(),
  list: 'awaited',
  listWaits: new Set(),
  openings: 0,
  isOver: false,
});

export const generateRequestId = (): string => `${Date.now()}-${Math.random().toString(16).slice(2)}`;

export function takePendingCall(id: string, calls: PendingCalls): PendingCall | undefined {
  const call = calls.waiting.get(id);
  calls.waiting.delete(id);
  clearTimeout(call?.timer);
  call?.leaveTurn();
  return call;
}

/** Settles the call that a result answers. */
export function handleResultMessage({id, ok, result, error}: ResultMessage, calls: PendingCalls): void {
  const call = takePendingCall(id, calls);
  if (!call) {
    console.warn('[OneTalk:handleResultMessage] No pending call found for ID:', id);
  } else if (ok) {
    call.resolve(result);
  } else {
    const {code, message} = error ?? {code: 'UNKNOWN', message: 'Unknown error'};
    // That no conversation is open, or no list is there yet, is an answer like any other.
    const log = ['DOM_NOT_READY', 'LIST_NOT_READY', 'LIST_GOES_ON'].includes(String(code))
      ? console.debug
      : console.warn;
    log('[OneTalk:handleResultMessage] Call failed:', message);
    call.reject(new OneTalkError(message, code));
  }
}

export function noteProgress(id: string, calls: PendingCalls): void {
  const call = calls.waiting.get(id);
  call?.leaveTurn(true);
  call?.prolong?.();
}

export function noteList(list: PendingCalls['list'], calls: PendingCalls): void {
  calls.list = list;
  if (list !== 'awaited') calls.listWaits.forEach(look => look());
}

/** Nobody answers the calls that the former document was busy with. */
function failWaiting(calls: PendingCalls): void {
  for (const id of calls.waiting.keys()) {
    takePendingCall(id, calls)?.reject(new OneTalkError('The page was loaded anew', PAGE_GONE));
  }
}

/** The page has loaded anew, or is about to, and shows no conversation. */
export function noteNewDocument(calls: PendingCalls): void {
  noteList('awaited', calls);
  failWaiting(calls);
}

export function endCalls(calls: PendingCalls): void {
  calls.isOver = true;
  failWaiting(calls);
  calls.listWaits.forEach(look => look());
}

import type {ErrorRecord} from '../protocol';

/** Why a call of the page failed. Without a `code` it never got there. */
export class OneTalkError extends Error {
  readonly code?: ErrorRecord['code'];

  constructor(message: string, code?: ErrorRecord['code']) {
    super(message);
    this.code = code;
  }
}

export const WEBVIEW_NOT_READY = 'WEBVIEW_NOT_READY';
/** The code of a call that found no page, or whose page has gone. */
export const PAGE_GONE = 'PAGE_GONE';

/** The code of a reply that the page may have sent, and has yet to show. */
export const NOT_CERTAIN = 'NOT_CERTAIN';

const hasCode = (failure: unknown, ...codes: ErrorRecord['code'][]) =>
  failure instanceof OneTalkError && failure.code !== undefined && codes.includes(failure.code);

/** The page has gone, redraws itself or was needed elsewhere: the next one, or the next moment, can answer. */
export const isPassing = (failure: unknown): boolean =>
  hasCode(failure, PAGE_GONE, 'LIST_NOT_READY', 'SESSION_LEFT');

/** The page says that it has not sent the reply. */
export const isRefused = (failure: unknown): boolean => hasCode(failure, 400);

/** The page has gone on to another conversation before it came to the call. */
export const isLeft = (failure: unknown): boolean => hasCode(failure, 'SESSION_LEFT');

export const isUncertain = (failure: unknown): boolean => hasCode(failure, NOT_CERTAIN);

/** What was sought may stand among rows that the page has yet to fetch. */
export const isBeyondList = (failure: unknown): boolean => hasCode(failure, 'LIST_GOES_ON');

/** Nobody is signed in to the inbox, so nothing can be read from it or sent through it. */
export const isSignedOut = (failure: unknown): boolean => hasCode(failure, 'SIGNED_OUT');

/** The page has not said no. It may still come. */
export const isSlow = (failure: unknown): boolean => hasCode(failure, 'TIMEOUT') || isPassing(failure);

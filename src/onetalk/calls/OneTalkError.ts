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

/** The page itself has answered the call, with a refusal. */
export const isPageRefusal = (failure: unknown): boolean =>
  failure instanceof OneTalkError && failure.code !== undefined && failure.code !== 'TIMEOUT';

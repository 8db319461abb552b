import type {CallMessage, ErrorRecord} from '../../protocol';
import {post} from './channel';
import {logOf, reasonOf} from './log';
import {memory} from './memory';

/** Tells that a call goes on, but needs the list and the editor no longer. */
export type GoOn = () => void;

export type Methods = Record<string, (params: never, goOn?: GoOn) => unknown>;

function errorRecordOf(failure: unknown): ErrorRecord {
  const {code, message} = Object(failure) as Partial<ErrorRecord>;
  if (code !== undefined && message !== undefined) return {code, message};
  return {code: code || 'UNKNOWN', message: reasonOf(failure)};
}

function sendResult(id: string, ok: boolean, payload: unknown): void {
  try {
    post(JSON.stringify({id, type: 'RESULT', ok, [ok ? 'result' : 'error']: payload}));
  } catch (failure) {
    logOf('sendResult').error('failed for ID:', id, reasonOf(failure));
  }
}

/** Answers a CALL with exactly one RESULT. Calls do not wait for each other. */
export async function handleCall(methods: Methods, message?: Partial<CallMessage> | null): Promise<void> {
  if (message?.type !== 'CALL') return logOf('handleCall').warn('invalid message type:', message?.type);
  const {id, method: name, params} = message as CallMessage;
  // Own members only: "toString" is no method of the page.
  const method = Object.keys(methods).includes(name) ? methods[name] : undefined;
  if (typeof method !== 'function')
    return sendResult(id, false, {code: 'INVALID_METHOD', message: String(name)});

  let isInTurn = true;
  memory.callsInTurn++;
  const leaveTurn = () => {
    if (isInTurn) memory.callsInTurn--;
    isInTurn = false;
  };
  const goOn = () => {
    leaveTurn();
    post({type: 'PROGRESS', id});
  };
  try {
    sendResult(id, true, await method.call(methods, params as never, goOn));
  } catch (failure) {
    sendResult(id, false, errorRecordOf(failure));
  } finally {
    leaveTurn();
  }
}

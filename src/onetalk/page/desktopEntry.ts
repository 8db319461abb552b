import type {CallMessage} from '../protocol';
import {globals} from './ground/globals';
import {guarded} from './ground/guarded';
import {logOf, reasonOf} from './ground/log';

const RETRIES = 10;
const RETRY_AFTER_MS = 100;

const log = logOf('registerOnHostMessage');

function endEarlierRegistration(): void {
  const unregister = globals.__oneTalkOnHostMessageUnregister;
  if (typeof unregister !== 'function') return;
  try {
    unregister();
  } catch (failure) {
    log.warn('could not end the earlier registration:', reasonOf(failure));
  }
  globals.__oneTalkOnHostMessageUnregister = undefined;
  globals.__oneTalkOnHostMessageRegistered = false;
}

function parse(message: unknown): unknown {
  if (typeof message !== 'string') return message;
  return /^\s*[{[]/.test(message) ? guarded('registerOnHostMessage', () => JSON.parse(message)) : undefined;
}

/** In the desktop shell calls come through its bridge, which may appear a moment after the page. */
export function registerOnHostMessage(dispatch: (call: CallMessage) => void, onReady: () => void): void {
  if (globals.ReactNativeWebView) return onReady();

  function receive(_event: unknown, message: unknown) {
    const call = parse(message) as CallMessage | null | undefined;
    if (call?.type === 'CALL') dispatch(call);
  }

  function attempt(retriesLeft: number): void {
    // At every attempt: two injections may both be waiting for the bridge, and a reply must not be sent twice.
    endEarlierRegistration();
    if (globals.__oneTalkOnHostMessageRegistered) return;
    try {
      const bridge = globals.desktopShellAPI;
      if (bridge?.onHostMessage) {
        globals.__oneTalkOnHostMessageUnregister = bridge.onHostMessage(receive);
        globals.__oneTalkOnHostMessageRegistered = true;
        return onReady();
      }
      if (retriesLeft === 0) log.warn('the shell offers no onHostMessage');
    } catch (failure) {
      if (retriesLeft === 0) log.error('failed:', reasonOf(failure));
    }
    if (retriesLeft > 0) setTimeout(() => attempt(retriesLeft - 1), RETRY_AFTER_MS);
  }
  attempt(RETRIES);
}

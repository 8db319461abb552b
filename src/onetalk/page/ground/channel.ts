import type {PageMessage} from '../../protocol';
import {globals} from './globals';
import {logOf, reasonOf} from './log';

/** False where no host listens. */
export function sendToHost(message: PageMessage | string): boolean {
  const text = typeof message === 'string' ? message : JSON.stringify(message);
  if (globals.ReactNativeWebView) globals.ReactNativeWebView.postMessage(text);
  else if (globals.desktopShellAPI?.sendToHost)
    globals.desktopShellAPI.sendToHost('webview-postMessage', text);
  else return false;
  return true;
}

/** Has to come before all else that the host is told of this document. */
export function tellOfDocument(): void {
  globals.__oneTalkDocumentTold ||= sendToHost({type: 'DOCUMENT'});
}

/** Never fails: the host's time-out ends a call whose answer is lost. */
export function post(message: PageMessage | string): void {
  try {
    sendToHost(message);
  } catch (failure) {
    logOf('post').error('failed:', reasonOf(failure));
  }
}

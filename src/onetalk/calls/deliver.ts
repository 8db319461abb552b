import type {RefObject} from 'react';
import type {ShellWebView} from '@/device/desktopShell';
import type {EmbeddedPageHandle} from '@/device/views/EmbeddedPage';
import {failureText} from '@/core/request/failureText';
import {pause} from '@/core/pause';
import {OneTalkError, WEBVIEW_NOT_READY} from './OneTalkError';

interface WebViews {
  app: EmbeddedPageHandle;
  desktop: ShellWebView;
}

export type HostPlatform = keyof WebViews;

/** How a call finds its web view. The reference is empty while there is none. */
export type CallOptions = {
  [Platform in HostPlatform]: {platform: Platform; webviewRef: RefObject<WebViews[Platform] | null>};
}[HostPlatform];

const SHELL_RETRIES = 20;

/** Hands a call's text to the page. `lastCheck` runs right before the text leaves, and stops it by throwing. */
export async function deliver(text: string, options: CallOptions, lastCheck: () => void): Promise<void> {
  if (options.platform === 'desktop' && options.webviewRef.current) {
    return sendToShellView(text, options.webviewRef.current, lastCheck);
  }
  lastCheck();
  const hasRun = options.platform === 'app' && options.webviewRef.current?.runScript(receiving(text));
  if (!hasRun) throw new OneTalkError(WEBVIEW_NOT_READY);
}

const receiving = (text: string) => `(function () {
  try {
    window.OneTalkReceive(${JSON.stringify(text)});
    return true;
  } catch (error) {
    console.error('OneTalkReceive call failed', error);
    return false;
  }
})();
true;`;

async function sendToShellView(text: string, view: ShellWebView, lastCheck: () => void): Promise<void> {
  for (let retries = 0; ; retries += 1) {
    const mayRetry = retries < SHELL_RETRIES;
    if (view.isCrashed?.()) throw new OneTalkError('WEBVIEW_CRASHED: WebView has crashed');

    const isLoading = view.isLoading?.();
    if (isLoading && mayRetry) {
      await pause(100 + 50 * retries);
      continue;
    }
    if (isLoading) console.warn('[OneTalk:callOneTalk] WebView is still loading, sending anyway');
    else if (isLoading === false && retries === 0) await pause(50);

    lastCheck();
    try {
      return await view.send('from-host', text);
    } catch (failure) {
      if (!mayRetry) throw new OneTalkError(`IPC_SEND_FAILED: ${failureText(failure)}`);
      await pause(100);
    }
  }
}

/** Leads the web view to another address. */
export async function redirect(url: string, options: CallOptions): Promise<{success: true; url: string}> {
  if (options.platform === 'app' && options.webviewRef.current) options.webviewRef.current.open(url);
  else if (options.platform === 'desktop' && options.webviewRef.current?.loadURL) {
    await options.webviewRef.current.loadURL(url);
  } else throw new OneTalkError(WEBVIEW_NOT_READY);
  return {success: true, url};
}

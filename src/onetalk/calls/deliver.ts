import type {RefObject} from 'react';
import type {ShellWebView} from '@/device/desktopShell';
import type {EmbeddedPageHandle} from '@/device/views/EmbeddedPage';
import {failureText} from '@/core/request/failureText';
import {OneTalkError, PAGE_GONE, WEBVIEW_NOT_READY} from './OneTalkError';

interface WebViews {
  app: EmbeddedPageHandle;
  desktop: ShellWebView;
}

export type HostPlatform = keyof WebViews;

/** How a call finds its web view. The reference is empty while there is none. */
export type CallOptions = {
  [Platform in HostPlatform]: {platform: Platform; webviewRef: RefObject<WebViews[Platform] | null>};
}[HostPlatform];

/** Hands a call's text to the page. */
export async function deliver(text: string, options: CallOptions): Promise<void> {
  if (options.platform === 'desktop' && options.webviewRef.current) {
    const view = options.webviewRef.current;
    if (view.isCrashed?.()) throw new OneTalkError('WEBVIEW_CRASHED: WebView has crashed', PAGE_GONE);
    try {
      return await view.send('from-host', text);
    } catch (failure) {
      throw new OneTalkError(`IPC_SEND_FAILED: ${failureText(failure)}`, PAGE_GONE);
    }
  }
  const hasRun = options.platform === 'app' && options.webviewRef.current?.runScript(receiving(text));
  if (!hasRun) throw new OneTalkError(WEBVIEW_NOT_READY, PAGE_GONE);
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

/** Leads the web view to another address. */
export async function redirect(url: string, options: CallOptions): Promise<{success: true; url: string}> {
  if (options.platform === 'app' && options.webviewRef.current) options.webviewRef.current.open(url);
  else if (options.platform === 'desktop' && options.webviewRef.current?.loadURL) {
    await options.webviewRef.current.loadURL(url);
  } else throw new OneTalkError(WEBVIEW_NOT_READY);
  return {success: true, url};
}

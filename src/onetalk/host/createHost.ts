import {failureText} from '@/core/request/failureText';
import {callOneTalk} from '../calls/callOneTalk';
import type {CallOptions} from '../calls/deliver';
import {
  createPendingCalls,
  endCalls,
  handleResultMessage,
  noteList,
  noteNewDocument,
  noteProgress,
} from '../calls/pendingCalls';
import {resetOneTalkLoginState} from '../loginState';
import {createOneTalkAPI} from '../pageApi';
import {oneTalkEventEmitter} from '../eventHub';
import {parsePageMessage} from '../pageRecords';
import {ONETALK_BOOTSTRAP_SCRIPT, ONETALK_RUNTIME_SCRIPT} from '../pageScripts';
import type {PageMessage} from '../protocol';
import {restoreSessionCookies, setupCookiePersistence} from '../sessionCookies';
import {isOnOneTalkSite} from '../sites';
import {createMessageHandler} from '../sync/messageHandler';

const DESKTOP_USER_AGENT =
  'Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/124.0.0.0 Safari/537.36';

// Android also reports the end of a load when only the fragment has changed, as it does with every opened
// conversation. A second runtime in the same document would pass for a new document.
const RUNTIME_ONCE = `if (!window.OneTalkReceive) {\n${ONETALK_RUNTIME_SCRIPT}\n}\ntrue;`;

export type OneTalkAPI<Options extends CallOptions = CallOptions> = ReturnType<typeof createHost<Options>>;

/** Shows the errors and milestones of our own scripts in the app's log, and nothing of the page's. */
export function mirrorPageLine(level: string | undefined, line: string): void {
  if (!line.startsWith('[OneTalk]')) return;
  if (level === 'error') console.error('[OneTalk] WebView error:', line);
  if (level === 'info') console.info('[OneTalk] WebView info:', line);
}

/** What stands between one web view and the app, on the phone as in the desktop shell. */
export function createHost<Options extends CallOptions>(options: Options) {
  const calls = createPendingCalls();
  const handleMessage = createMessageHandler({initializedRef: {current: false}});
  let isListening = true;

  function route(message: PageMessage) {
    if (message.type === 'RESULT') handleResultMessage(message, calls);
    else if (message.type === 'CONSOLE_LOG') {
      // The shell reports the page's console by itself.
      if (options.platform === 'app') mirrorPageLine(message.level, message.message);
    } else if (message.type === 'PROGRESS') noteProgress(message.id, calls);
    // A load's end proves nothing, but every new document begins by telling that it is there.
    else if (message.type === 'DOCUMENT') {
      noteNewDocument(calls);
      oneTalkEventEmitter.emit('OneTalkPageLoaded');
    } else if (message.type === 'EVENT' && message.name === 'CONVERSATION_CHANGED') {
      oneTalkEventEmitter.emit(message.name, message.data.session);
    } else {
      if (message.type === 'EVENT') noteList('there', calls);
      else if (!message.isLoggedIn) noteList('signedOut', calls);
      handleMessage(message);
    }
  }

  async function injectScripts(view: CallOptions) {
    if (view.platform === 'app') {
      const page = view.webviewRef.current;
      const hasRun = page?.runScript(ONETALK_BOOTSTRAP_SCRIPT) && page.runScript(RUNTIME_ONCE);
      if (hasRun) console.info('[OneTalk:onWebViewLoaded] Scripts injected successfully');
      return;
    }
    await restoreSessionCookies(view);
    await setupCookiePersistence(view);
    const page = view.webviewRef.current;
    if (!page) return;
    await page.executeJavaScript(ONETALK_BOOTSTRAP_SCRIPT);
    await page.executeJavaScript(RUNTIME_ONCE);
    console.info('[OneTalk:onWebViewLoaded] Scripts executed successfully');
  }

  return {
    ...options,
    ...createOneTalkAPI(() => options, calls),
    desktopUA: DESKTOP_USER_AGENT,
    callOneTalk: (method: string, params?: unknown) => callOneTalk(method, params, options, calls),

    /** What the page of a seller who has signed out still says must not sign that seller in again. */
    setListening(next: boolean): void {
      isListening = next;
      if (next) calls.isOver = false;
      else endCalls(calls);
    },

    /** The page did not load, or its process has ended. Calls wait for the next one, which tells again who is signed in. */
    onPageLost(): void {
      noteNewDocument(calls);
      resetOneTalkLoginState();
    },

    /** Takes a text that the page at the sender's address has posted. */
    onMessage(text: string, sender: string): void {
      try {
        const message = isListening ? parsePageMessage(text) : undefined;
        if (!message) return;
        if (isOnOneTalkSite(sender)) route(message);
        // Links lead the web view anywhere. Such a page is believed only that nobody is signed in.
        else if (message.type === 'LOGIN_STATUS' && !message.isLoggedIn) {
          noteList('signedOut', calls);
          handleMessage(message);
        }
      } catch (failure) {
        console.error('[OneTalk:onMessage] Failed to parse message:', failureText(failure));
      }
    },

    async onWebViewLoaded(): Promise<void> {
      console.debug('[OneTalk:onWebViewLoaded] WebView loaded, platform:', options.platform);
      try {
        await injectScripts(options);
      } catch (failure) {
        console.error('[OneTalk:onWebViewLoaded] Failed to initialize:', failureText(failure));
      }
    },
  };
}

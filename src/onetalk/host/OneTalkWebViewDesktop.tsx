import {useLayoutEffect} from 'react';
import {View} from 'react-native';
import {getWebViewConfig} from '@/core/platform';
import {
  announceWebViewReady,
  listenToWebView,
  webViewPreloadAddress,
  type ShellWebViewAttributes,
  type ShellWebViewEvents,
} from '@/device/desktopShell';
import {ONETALK_CONSTANTS} from '../sites';
import {mirrorPageLine} from './createHost';
import {DEFAULT_STYLES} from './hostStyles';
import {LoadErrorBox} from './LoadErrorBox';
import {useLoadFailure, type LoadState} from './useLoadFailure';
import {useOneTalkScraper, type HostOf} from './useOneTalkScraper';

const CONSOLE_LEVELS: Readonly<Record<number, string>> = {1: 'info', 3: 'error'};

/** The tag has no event for it. */
const LOOK_FOR_CRASH_MS = 2000;

const reasonOf = ({error, errorDescription, errorCode}: ShellWebViewEvents['did-fail-load']) =>
  error || errorDescription || (errorCode === undefined ? 'Unknown error' : `Error code: ${errorCode}`);

/** The inbox page in the desktop shell's tag. */
export function OneTalkWebViewDesktop() {
  const host = useOneTalkScraper({platform: 'desktop'});
  const {viewKey, error, ...load} = useLoadFailure(host.onPageLost);
  if (error !== undefined) return <LoadErrorBox error={error} />;
  return <InboxView key={viewKey} host={host} {...load} />;
}

function InboxView({host, onError, renew}: {host: HostOf<'desktop'>} & Omit<LoadState, 'error'>) {
  const {webviewRef, onMessage, onWebViewLoaded, desktopUA} = host;

  // At once: the tag begins to load as soon as it stands in the page.
  useLayoutEffect(() => {
    const view = webviewRef.current;
    if (!view) return;
    let watch: ReturnType<typeof setInterval> | undefined;
    const stopListening = listenToWebView(view, {
      'dom-ready'() {
        announceWebViewReady();
        // Not before: a tag without a page can answer nothing.
        watch ??= setInterval(() => view.isCrashed?.() && renew(), LOOK_FOR_CRASH_MS);
      },
      'did-finish-load': () => void onWebViewLoaded(),
      'did-fail-load'(event) {
        if (event.isMainFrame === false) return;
        console.error('[OneTalk] WebView Error:', reasonOf(event));
        onError(`WebView load failed: ${reasonOf(event)}`);
      },
      error({message}) {
        const text = message || 'WebView failed to load';
        console.error('WebView Error:', text);
        onError(text);
      },
      'console-message': ({level, message}) => mirrorPageLine(CONSOLE_LEVELS[level], message),
      'ipc-message'({channel, args: [text]}) {
        if (channel !== 'webview-postMessage' || !text) return;
        try {
          onMessage(String(text), view.getURL?.() ?? ONETALK_CONSTANTS.BASE_URL);
        } catch (failure) {
          console.error('[OneTalk] Error handling IPC message:', failure);
        }
      },
    });
    return () => {
      stopListening();
      clearInterval(watch);
    };
  }, [webviewRef, onMessage, onWebViewLoaded, onError, renew]);

  const attributes: ShellWebViewAttributes = {
    src: ONETALK_CONSTANTS.BASE_URL,
    useragent: desktopUA,
    preload: webViewPreloadAddress(),
    ...getWebViewConfig('desktop'),
  };
  return (
    <View style={DEFAULT_STYLES.container}>
      <webview ref={webviewRef} style={DEFAULT_STYLES.webview} {...attributes} />
    </View>
  );
}

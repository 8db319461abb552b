import {useEffect, useImperativeHandle, useLayoutEffect, useRef, useState} from 'react';
import {View} from 'react-native';
import type {EmbeddedPageHandle, EmbeddedPageProps} from './EmbeddedPage';
import {frameRights} from './frameRights';
import {pageBox} from '../pageBox';

interface PageWindow extends Window {
  eval: (script: string) => unknown;
  ReactNativeWebView?: {postMessage: (text: string) => void};
}

export function EmbeddedPage({source, label, ref, style, ...on}: EmbeddedPageProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const latest = useRef(on);
  useLayoutEffect(() => {
    latest.current = on;
  });

  // An address opened later holds until the caller names another source.
  const start = 'uri' in source ? source.uri : undefined;
  const [opened, setOpened] = useState<{from?: string; uri: string}>();
  const uri = opened && opened.from === start ? opened.uri : start;
  const html = uri === undefined && 'html' in source ? source.html : undefined;

  useImperativeHandle(
    ref,
    (): EmbeddedPageHandle => ({
      runScript: script => runScript(frame.current, script),
      open: next => setOpened({from: start, uri: next}),
    }),
    [start],
  );

  // Told before the page is fetched: one that fails at once has already ended when an effect runs.
  useLayoutEffect(() => {
    if (uri !== undefined || html !== undefined) latest.current.onLoadStart?.();
  }, [uri, html]);

  useEffect(() => {
    const receive = ({source: sender, data, origin}: MessageEvent<unknown>) => {
      if (sender !== frame.current?.contentWindow || !isPageMessage(data)) return;
      latest.current.onMessage?.(data.embeddedPageText, origin);
    };
    window.addEventListener('message', receive);
    return () => window.removeEventListener('message', receive);
  }, []);

  const endLoad = () => {
    const page = ownPage(frame.current);
    if (page) {
      const {origin} = page.location;
      // As on the phone, the text arrives after the page's own code has gone on.
      page.ReactNativeWebView = {
        postMessage: text => setTimeout(() => latest.current.onMessage?.(String(text), origin)),
      };
      // A browser shows a page of its own for one that did not load, and the app is not let into that.
    } else if (uri !== undefined && new URL(uri, location.href).origin === location.origin) {
      latest.current.onLoadError?.('The page did not load');
    }
    latest.current.onNavigation?.({url: page?.location.href ?? uri ?? '', title: page?.document.title ?? ''});
    latest.current.onLoadEnd?.();
  };

  const sandbox = html === undefined ? frameRights(uri ?? '', location.href) : 'allow-scripts';
  return (
    <View style={pageBox(style)}>
      <iframe
        // A changed sandbox only counts for a new frame.
        key={sandbox}
        ref={frame}
        title={label}
        src={html === undefined ? uri : undefined}
        srcDoc={html === undefined ? undefined : withMessages(html)}
        sandbox={sandbox}
        onLoad={endLoad}
        style={FILL}
      />
    </View>
  );
}

/** The page's window where the browser lets the app in: on its own origin. */
function ownPage(frame: HTMLIFrameElement | null): PageWindow | null {
  return frame?.contentDocument ? (frame.contentWindow as PageWindow) : null;
}

function runScript(frame: HTMLIFrameElement | null, script: string): boolean {
  const page = ownPage(frame);
  if (page) page.eval(script);
  else if (frame?.srcdoc) frame.contentWindow?.postMessage({embeddedPageScript: script}, '*');
  else return false;
  return true;
}

function isPageMessage(data: unknown): data is {embeddedPageText: string} {
  return typeof data === 'object' && data !== null && 'embeddedPageText' in data;
}

// Written pages share no origin with the app, so texts and scripts pass as messages between the windows.
const MESSAGES = `<script>
window.ReactNativeWebView = {postMessage: text => parent.postMessage({embeddedPageText: String(text)}, '*')};
addEventListener('message', event => {
  const script = event.source === parent && event.data && event.data.embeddedPageScript;
  if (typeof script === 'string') (0, eval)(script);
});
</script>`;

/** Puts the script behind the document's type, which must stay first. */
const withMessages = (html: string) =>
  html.replace(/^\s*(<!doctype[^>]*>)?/i, documentType => documentType + MESSAGES);

const FILL = {border: 0, width: '100%', height: '100%', display: 'block'} as const;

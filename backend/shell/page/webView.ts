import type {PageBridge, ShellWebView, ShellWebViewEvents} from '../../../src/device/desktopShell.ts';

type PageWindow = Window & typeof globalThis;
type HostListener = Parameters<PageBridge['onHostMessage']>[0];

const CONSOLE_LEVELS = {debug: 0, log: 1, info: 1, warn: 2, error: 3};

/** A browser does not know the tag. Each one that the app draws gets a frame, and the tag's operations on it. */
export function upgradeWebViews(): void {
  const tags = document.getElementsByTagName('webview');
  new MutationObserver(() => {
    for (const tag of tags) if (!tag.firstChild) upgrade(tag as HTMLElement);
  }).observe(document, {childList: true, subtree: true});
}

function upgrade(tag: HTMLElement) {
  const frame = document.createElement('iframe');
  const page = () => frame.contentWindow as PageWindow;
  const hostListeners = new Set<HostListener>();
  let isLoading = true;
  let address = tag.getAttribute('src') ?? '';

  const raise = <Name extends keyof ShellWebViewEvents>(name: Name, members?: ShellWebViewEvents[Name]) =>
    tag.dispatchEvent(Object.assign(new Event(name), members));

  /** What the shell's preload script does in every document. */
  function preload() {
    const desktopShellAPI: PageBridge = {
      // Between two processes nothing arrives at once.
      sendToHost: (channel, text) => void setTimeout(() => raise('ipc-message', {channel, args: [text]})),
      onHostMessage(listener) {
        hostListeners.add(listener);
        return () => void hostListeners.delete(listener);
      },
    };
    Object.assign(page(), {desktopShellAPI});
    for (const [method, level] of Object.entries(CONSOLE_LEVELS)) {
      const write = (...values: unknown[]) =>
        raise('console-message', {level, message: values.map(String).join(' ')});
      Object.assign(page().console, {[method]: write});
    }
    page().addEventListener('pagehide', () => {
      isLoading = true;
      hostListeners.clear();
    });
  }

  frame.addEventListener('load', () => {
    isLoading = false;
    // The browser's own error page, like any other site, is closed to the app.
    if (!frame.contentDocument)
      return void raise('did-fail-load', {errorCode: -2, errorDescription: 'ERR_FAILED'});
    address = page().location.href;
    preload();
    raise('dom-ready');
    raise('did-finish-load');
  });

  const operations: Omit<Required<ShellWebView>, keyof HTMLElement> = {
    isLoading: () => isLoading,
    isCrashed: () => false,
    getURL: () => address,
    send: (_channel, text) => void setTimeout(() => hostListeners.forEach(listener => listener({}, text))),
    loadURL: next => void (frame.src = next),
    executeJavaScript: async script => page().eval(script),
  };
  Object.assign(tag, operations);

  tag.style.display = 'block';
  Object.assign(frame, {title: '阿里国际站', src: address});
  frame.style.cssText = 'display: block; width: 100%; height: 100%; border: 0';
  tag.append(frame);
}

/**
 * All that the app knows of the desktop shell, which is a program of its own. A shell offers what this file
 * describes: `ShellWindow` to the app, the tag `<webview>`, and `PageBridge` to the page inside that tag.
 * `backend/shell` is a stand-in for one.
 */

interface ShellOutcome {
  success: boolean;
  error?: string;
}

export interface OAuthWindowAnswer extends ShellOutcome {
  /** `expiresAt` in seconds since the epoch. */
  data?: {accessToken?: string; refreshToken?: string; expiresAt?: string | number};
}

/** What the app asks of the shell, by channel. */
export interface ShellCalls {
  /**
   * Shows a provider's sign-in in a window of its own, until that is led to the return address with the tokens
   * behind "#". The error is "user_cancelled" when the user gave up.
   */
  'create-oauth-window'(authorisationAddress: string, returnAddress: string): OAuthWindowAnswer;
  /** Puts the saved session cookies back into a partition, and tells how many. */
  'restore-session-cookies'(partition: string): ShellOutcome & {convertedCount?: number};
  /** From now on the partition's session cookies are saved. Asked again after every load. */
  'setup-cookie-persistence'(partition: string): ShellOutcome;
  /** Empties a partition, cookies included, and answers only when that is done. */
  'clear-webview-storage'(partition: string): unknown;
  /** Looks for a new version, fetches and installs it. A refusal has to be followed by an "error" status. */
  'app-update-check-and-install'(): {ok: boolean; error?: string};
}

/** What the shell tells the app, also unasked. */
export interface ShellEvents {
  'app-update-status': {type: 'checking' | 'available' | 'none' | 'error'; error?: string};
  'app-update-progress': {percent: number; transferred: number; total: number; bytesPerSecond: number};
}

export interface DesktopShellAPI {
  invoke<Channel extends keyof ShellCalls>(
    channel: Channel,
    ...values: Parameters<ShellCalls[Channel]>
  ): Promise<ReturnType<ShellCalls[Channel]>>;
  on<Channel extends keyof ShellEvents>(
    channel: Channel,
    listener: (event: unknown, payload: ShellEvents[Channel]) => void,
  ): void;
  removeAllListeners(channel: keyof ShellEvents): void;
}

/** The shell's persistent key-value store. It keeps values with their JSON types. */
export interface ShellStore {
  get(key: string): unknown;
  set(key: string, value: unknown): void;
  delete(key: string): void;
  clear(): void;
  /** The whole content. */
  readonly store: Record<string, unknown>;
}

type ShellStoreClass = new (options: {
  name: string;
  encryptionKey: string;
  accessPropertiesByDotNotation: boolean;
}) => ShellStore;

export interface ShellFiles {
  readFile(path: string, encoding: 'utf8'): Promise<string>;
  writeFile(path: string, text: string, encoding: 'utf8'): Promise<void>;
}

export interface ShellModules {
  'electron-store': ShellStoreClass | {default: ShellStoreClass};
  'fs/promises': ShellFiles;
}

/** What the shell puts on the app's window before the app's script runs. */
export interface ShellWindow {
  desktopShellAPI?: Partial<DesktopShellAPI>;
  process?: {
    /** "renderer" */
    type?: string;
    versions?: Record<string, string | undefined>;
    /** "--webview-preload=" and a file's path name the script that gives a page its `PageBridge`. */
    argv?: string[];
  };
  /** Without it the app keeps its data in the page's local storage. */
  require?<Name extends keyof ShellModules>(module: Name): ShellModules[Name];
}

/** The attributes of the tag. They are read once, when it is created. */
export interface ShellWebViewAttributes {
  src: string;
  useragent: string;
  partition: string;
  webpreferences: string;
  preload?: string;
}

/** The tag `<webview>`, which shows an outside page in a process of its own. */
export interface ShellWebView extends HTMLElement {
  isLoading?(): boolean;
  isCrashed?(): boolean;
  /** The address that is shown. Without it the app cannot tell whose messages it hears. */
  getURL?(): string;
  /** Hands a text to the page's `onHostMessage` listeners. */
  send(channel: 'from-host', text: string): void | Promise<void>;
  loadURL?(address: string): void | Promise<void>;
  /** Ends when the script has run. */
  executeJavaScript(script: string): Promise<unknown>;
}

/** The events of the tag, with the members that each carries on itself. */
export interface ShellWebViewEvents {
  'dom-ready': object;
  'did-finish-load': object;
  /** Also tells of frames within the page; `isMainFrame` is false then. */
  'did-fail-load': {error?: string; errorDescription?: string; errorCode?: number; isMainFrame?: boolean};
  /** Of the tag itself. */
  error: {message?: string};
  /** Level 1 is information, 2 a warning, 3 an error. */
  'console-message': {message: string; level: number};
  /** What the page passed to `sendToHost`. */
  'ipc-message': {channel: string; args: unknown[]};
}

/** What the page inside the tag finds as its own `window.desktopShellAPI`. */
export interface PageBridge {
  sendToHost(channel: 'webview-postMessage', text: string): void;
  /** Listens until the returned function is called. */
  onHostMessage(listener: (event: unknown, text: string) => void): () => void;
}

const shellWindow = (): ShellWindow => (typeof window === 'undefined' ? {} : (window as ShellWindow));

export const isInsideShell = (): boolean =>
  Boolean(shellWindow().desktopShellAPI ?? shellWindow().process?.versions?.electron);

/** Whether the code runs in the page process of the desktop shell. */
export const isShellPage = (): boolean => shellWindow().process?.type === 'renderer';

export const hasShellCalls = (): boolean => typeof shellWindow().desktopShellAPI?.invoke === 'function';

/** Fails where there is no shell to ask. */
export const askShell: DesktopShellAPI['invoke'] = async (channel, ...values) => {
  const shell = shellWindow().desktopShellAPI;
  if (!shell?.invoke) throw new Error('The desktop shell takes no calls');
  return shell.invoke(channel, ...values);
};

/** The bridge, if it offers all that an update needs. */
export function getDesktopShellUpdateAPI(): DesktopShellAPI | undefined {
  const shell = shellWindow().desktopShellAPI;
  return shell?.invoke && shell.on && shell.removeAllListeners ? (shell as DesktopShellAPI) : undefined;
}

const moduleLoader = () => (isShellPage() ? shellWindow().require : undefined);

/** Fails when the shell has a module loader but no store. */
export function openShellStore(name: string, encryptionKey: string): ShellStore | undefined {
  const module = moduleLoader()?.('electron-store');
  if (!module) return undefined;
  const Store = 'default' in module ? module.default : module;
  // Our keys hold dots, which would otherwise make nested records.
  return new Store({name, encryptionKey, accessPropertiesByDotNotation: false});
}

export const shellFiles = (): ShellFiles | undefined => moduleLoader()?.('fs/promises');

const PRELOAD_ARGUMENT = '--webview-preload=';

export function webViewPreloadAddress(): string | undefined {
  const argument = shellWindow().process?.argv?.find(value => value.startsWith(PRELOAD_ARGUMENT));
  return argument && `file://${argument.slice(PRELOAD_ARGUMENT.length)}`;
}

type ShellWebViewListeners = {
  [Name in keyof ShellWebViewEvents]: (event: ShellWebViewEvents[Name]) => void;
};

/** Listens to a tag until the returned function is called. */
export function listenToWebView(view: ShellWebView, listeners: ShellWebViewListeners): () => void {
  const entries = Object.entries(listeners) as [string, EventListener][];
  for (const [name, listener] of entries) view.addEventListener(name, listener);
  return () => entries.forEach(([name, listener]) => view.removeEventListener(name, listener));
}

/** For a shell's own scripts, which may want to know that the inbox's document is ready. */
export function announceWebViewReady(): void {
  Object.assign(window, {__oneTalkWebViewReady: true});
  window.dispatchEvent(new Event('OneTalkWebViewReady'));
}

const WINDOW_REQUESTS = ['OneTalkShowWebView', 'OneTalkLogout', 'OvraLogout'] as const;

/** Hears what a shell, in a menu of its own, may raise on the window, until the returned function is called. */
export function onWindowRequest(listener: (name: (typeof WINDOW_REQUESTS)[number]) => void): () => void {
  const heard = new AbortController();
  for (const name of WINDOW_REQUESTS)
    window.addEventListener(name, () => listener(name), {signal: heard.signal});
  return () => heard.abort();
}

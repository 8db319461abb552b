import type {ConsoleLogMessage} from '../../protocol';
import type {PageMemory} from './memory';

export type ConsoleWriters = Record<ConsoleLogMessage['level'], (...values: unknown[]) => void>;

/** All of these belong to one document: a page load starts without them. */
interface PageGlobals {
  /** The page's own: the signed-in seller. */
  aliId?: unknown;

  /** The two hosts' channels. */
  ReactNativeWebView?: {postMessage(text: string): void};
  desktopShellAPI?: {
    sendToHost?(channel: string, text: string): void;
    onHostMessage?(listener: (event: unknown, message: unknown) => void): (() => void) | undefined;
  };

  __oneTalkConsoleInterceptorInstalled?: boolean;
  __oneTalkOriginalConsole?: ConsoleWriters;
  __oneTalkDocumentTold?: boolean;
  __oneTalkMemoryCache?: {lastLoginStatus: string};
  __loginCheckInterval?: number;
  __pageWatchInterval?: number;

  OneTalk?: object;
  OneTalkReceive?(message: unknown): boolean;
  __oneTalkOnHostMessageUnregister?: () => void;
  __oneTalkOnHostMessageRegistered?: boolean;
  __oneTalkPageMemory?: PageMemory;
}

export const globals = window as unknown as PageGlobals;

export const sellerId = () => (globals.aliId ?? '') as string;

import {createStorageError, handleStorageError, type StorageErrorImpl} from '../errors';
import {isOwnKey} from '../keys';

/** Lets an operation on a store fail with a storage error only. */
export function guarded<T>(operation: () => T, key?: string): T {
  try {
    return operation();
  } catch (failure) {
    throw handleStorageError(failure, key);
  }
}

export const toText = (value: unknown): string => (typeof value === 'string' ? value : JSON.stringify(value));

export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

export const isEnvelope = (parsed: unknown): parsed is {value: unknown; expires?: unknown} =>
  typeof parsed === 'object' && parsed !== null && 'value' in parsed;

/** The value of a plain envelope, any other JSON value as it is, and the text itself when it is no JSON. */
export function readStoredText(text: string): unknown {
  const parsed = parseJson(text);
  return isEnvelope(parsed) ? parsed.value : parsed;
}

/** The base64 of a text for the kind "secure". A text that base64 cannot take stays plain. */
export function codeSecureText(text: string): string {
  try {
    return btoa(text);
  } catch (failure) {
    console.warn('Failed to encrypt value:', failure);
    return text;
  }
}

export const unsupportedType = (type: string, key: string): StorageErrorImpl =>
  createStorageError(`Unsupported storage type: ${type}`, 'STORAGE_CORRUPTED', key);

/** A browser's storage, or none where there is no browser or the user has forbidden it. */
export function browserStorage(kind: 'localStorage' | 'sessionStorage'): Storage | undefined {
  try {
    return globalThis[kind] ?? undefined;
  } catch {
    return undefined;
  }
}

const TAB_ONLY = 'tab-only';

/** Where a browser keeps what lasts. A tab that a link has signed in has all of it to itself, until it closes. */
export function lastingStorage(): Storage | undefined {
  const tab = browserStorage('sessionStorage');
  return tab?.getItem(TAB_ONLY) ? tab : browserStorage('localStorage');
}

/** What the tab has had to itself so far goes. */
export function keepInTab(isWanted: boolean): void {
  const tab = browserStorage('sessionStorage');
  for (const key of storageKeys(tab)) if (isOwnKey(key)) tab?.removeItem(key);
  if (isWanted) tab?.setItem(TAB_ONLY, 'true');
  else tab?.removeItem(TAB_ONLY);
}

export function storageKeys(storage: Storage | undefined): string[] {
  if (!storage) return [];
  return Array.from({length: storage.length}, (_, index) => storage.key(index)).filter(key => key !== null);
}

/** Key and text of every entry whose text is not empty. */
export const storageEntries = (storage: Storage | undefined): [string, string][] =>
  storageKeys(storage)
    .map((key): [string, string] => [key, storage?.getItem(key) ?? ''])
    .filter(([, text]) => text);

export const entriesSize = (entries: Iterable<readonly [string, string]>): number => {
  let size = 0;
  for (const [key, text] of entries) if (text) size += key.length + text.length;
  return size;
};

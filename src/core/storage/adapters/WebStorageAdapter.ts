import {createStorageError} from '../errors';
import type {CookieOptions, StorageAdapter, StorageOptions, StorageType} from '../types';
import {
  browserStorage,
  codeSecureText,
  entriesSize,
  guarded,
  isEnvelope,
  lastingStorage,
  parseJson,
  readStoredText,
  storageEntries,
  storageKeys,
  toText,
  unsupportedType,
} from './storedText';

const QUOTA_CHARACTERS = 5 * 1024 * 1024;

/** Keeps entries in the browser's local storage, session storage and cookies. */
export class WebStorageAdapter implements StorageAdapter {
  private readonly sessionStorage = browserStorage('sessionStorage');
  private readonly cookieEnabled = typeof document !== 'undefined';

  private get storage() {
    return lastingStorage();
  }

  async getItem(key: string): Promise<unknown> {
    const text = await this.getText(key);
    return text === null ? null : readStoredText(text);
  }

  async getText(key: string): Promise<string | null> {
    return guarded(
      () => this.storage?.getItem(key) ?? this.sessionStorage?.getItem(key) ?? this.readCookie(key),
      key,
    );
  }

  async setItem(
    key: string,
    value: unknown,
    options: Pick<StorageOptions, 'type' | 'cookie'> = {},
  ): Promise<void> {
    const {type = 'local', cookie} = options;
    guarded(() => {
      const text = toText(value);
      if (type === 'local') present(this.storage).setItem(key, text);
      else if (type === 'secure') present(this.storage).setItem(key, codeSecureText(text));
      else if (type === 'session' || type === 'memory') present(this.sessionStorage).setItem(key, text);
      else throw unsupportedType(type, key);
      if (cookie && this.cookieEnabled) document.cookie = cookieText(key, text, cookie);
    }, key);
  }

  async removeItem(key: string): Promise<void> {
    guarded(() => {
      this.storage?.removeItem(key);
      this.sessionStorage?.removeItem(key);
      this.removeCookie(key);
    }, key);
  }

  async clear(): Promise<void> {
    guarded(() => {
      this.storage?.clear();
      this.sessionStorage?.clear();
      for (const name of this.cookieNames()) this.removeCookie(name);
    });
  }

  async getAllKeys(): Promise<string[]> {
    return guarded(() => [
      ...new Set([...storageKeys(this.storage), ...storageKeys(this.sessionStorage), ...this.cookieNames()]),
    ]);
  }

  async getSize(): Promise<number> {
    return guarded(() =>
      entriesSize([...storageEntries(this.storage), ...storageEntries(this.sessionStorage)]),
    );
  }

  supports(type: StorageType): boolean {
    if (type === 'local') return Boolean(this.storage);
    if (type === 'session' || type === 'memory') return Boolean(this.sessionStorage);
    return type === 'secure' && Boolean(this.storage) && this.cookieEnabled;
  }

  /** Counted in characters. */
  async checkQuota(): Promise<{used: number; available: number; total: number}> {
    const used = await this.getSize();
    return {used, available: Math.max(0, QUOTA_CHARACTERS - used), total: QUOTA_CHARACTERS};
  }

  async cleanupExpired(): Promise<void> {
    const now = Date.now();
    for (const key of await this.getAllKeys()) {
      try {
        const item = parseJson((await this.getText(key)) ?? '');
        // The envelope's own expiry: the value inside may have a field of that name and be alive.
        if (isEnvelope(item) && item.expires && Number(item.expires) < now) await this.removeItem(key);
      } catch (failure) {
        console.warn(`Failed to cleanup key ${key}:`, failure);
      }
    }
  }

  private cookieNames(): string[] {
    return this.cookies().map(([name]) => name);
  }

  private readCookie(key: string): string | null {
    const value = this.cookies().find(([name]) => name === key)?.[1];
    return value === undefined ? null : decodeURIComponent(value);
  }

  private cookies(): [name: string, value: string][] {
    if (!this.cookieEnabled || !document.cookie) return [];
    return document.cookie.split('; ').map(cookie => {
      const [name = '', ...value] = cookie.split('=');
      return [name, value.join('=')];
    });
  }

  private removeCookie(key: string): void {
    if (this.cookieEnabled) document.cookie = `${key}=; expires=Thu, 01 Jan 1970 00:00:00 GMT; path=/`;
  }
}

function cookieText(
  key: string,
  text: string,
  {path, domain, sameSite, secure, httpOnly}: CookieOptions,
): string {
  return [
    `${key}=${encodeURIComponent(text)}`,
    path && `path=${path}`,
    domain && `domain=${domain}`,
    sameSite && `SameSite=${sameSite}`,
    secure && 'Secure',
    httpOnly && 'HttpOnly',
  ]
    .filter(Boolean)
    .join('; ');
}

function present(storage: Storage | undefined): Storage {
  if (!storage) throw createStorageError('Storage unavailable', 'STORAGE_UNAVAILABLE');
  return storage;
}

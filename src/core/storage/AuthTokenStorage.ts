import type {AuthData, TokenRefreshCallback} from '@/core/session/types';
import {createStorageError, logStorageError, type StorageErrorImpl} from './errors';
import {STORAGE_KEYS, STORAGE_NAMESPACES} from './keys';
import type {StorageManager} from './types';

const KEYS = STORAGE_KEYS.AUTH;
const ALL_KEYS = [KEYS.ACCESS_TOKEN, KEYS.REFRESH_TOKEN, KEYS.USER_ID, KEYS.EXPIRES_AT] as const;
const namespace = STORAGE_NAMESPACES.AUTH;

const WRITE_WAIT_MS = 2000;
const MINUTE_MS = 60_000;
const EXPIRING_SOON_MINUTES = 30;

/**
 * Keeps the signed-in session on the device and is the only one to write or clear it.
 * The session lies in four items. Whole writes go one after another, and readers wait briefly
 * for a write that is running, so that nobody sees half a session.
 */
export class AuthTokenStorageImpl {
  /** The end of the queue of writes. It never fails. */
  private authWriteChain: Promise<unknown> = Promise.resolve();
  private authWriteInProgress = false;
  /** The clears that are running or waiting. Writes called after them wait for them. It never fails. */
  private clearing: Promise<unknown> = Promise.resolve();
  /** Goes up with every removal, so that a write that outlasted the clear's wait can tell. */
  private removals = 0;
  private tokenRefreshCallback?: TokenRefreshCallback;

  constructor(private readonly storage: StorageManager) {}

  setAccessToken(token: string, expiresAt: Date): Promise<void> {
    return this.write('setAccessToken', 'Failed to set access token', KEYS.ACCESS_TOKEN, token, expiresAt);
  }

  getAccessToken(): Promise<string | null> {
    return this.read('getAccessToken', 'Failed to get access token', KEYS.ACCESS_TOKEN);
  }

  setRefreshToken(token: string, expiresAt: Date): Promise<void> {
    return this.write('setRefreshToken', 'Failed to set refresh token', KEYS.REFRESH_TOKEN, token, expiresAt);
  }

  getRefreshToken(): Promise<string | null> {
    return this.read('getRefreshToken', 'Failed to get refresh token', KEYS.REFRESH_TOKEN);
  }

  /** The user's id outlives the session's expiry. */
  setUserId(userId: string): Promise<void> {
    return this.write('setUserId', 'Failed to set user ID', KEYS.USER_ID, userId);
  }

  getUserId(): Promise<string | null> {
    return this.read('getUserId', 'Failed to get user ID', KEYS.USER_ID);
  }

  async setExpiresAt(expiresAt: Date): Promise<void> {
    const text = expiresAt.toISOString();
    await this.write('setExpiresAt', 'Failed to set expires at', KEYS.EXPIRES_AT, text, expiresAt);
  }

  async getExpiresAt(): Promise<Date | null> {
    return toDate(await this.read('getExpiresAt', 'Failed to get expires at', KEYS.EXPIRES_AT));
  }

  /** True without a session, and from the very moment of its expiry on. */
  isTokenExpired(): Promise<boolean> {
    return this.isTokenExpiringSoon(0);
  }

  async isTokenExpiringSoon(minutes = EXPIRING_SOON_MINUTES): Promise<boolean> {
    await this.waitBriefly();
    const expiresAt = await this.getExpiresAt();
    return !expiresAt || expiresAt.getTime() <= Date.now() + minutes * MINUTE_MS;
  }

  /** Whether a session is stored that has not expired. */
  async checkAuthStatus(): Promise<boolean> {
    await this.waitBriefly();
    return Boolean(await this.getAccessToken()) && !(await this.isTokenExpired());
  }

  /** The stored session, or null unless all of it is there. */
  async getAllAuthData(): Promise<AuthData | null> {
    await this.waitBriefly();
    const accessToken = await this.getAccessToken();
    if (!accessToken) return null;
    const refreshToken = await this.getRefreshToken();
    if (!refreshToken) return null;
    const userId = await this.getUserId();
    if (!userId) return null;
    try {
      const expiresAt = toDate(await this.storage.get<string>(KEYS.EXPIRES_AT, {namespace}));
      return expiresAt && {accessToken, refreshToken, userId, expiresAt};
    } catch (failure) {
      console.error('AuthTokenStorage: Failed to get all auth data:', failure);
      setTimeout(() => void this.removeDamagedSession(accessToken), 0);
      this.report('getAllAuthData', 'Failed to get all auth data');
      return null;
    }
  }

  /** Stores a whole session, or nothing of it. */
  setAllAuthData({accessToken, refreshToken, userId, expiresAt}: AuthData): Promise<void> {
    const steps = [
      () => this.setAccessToken(accessToken, expiresAt),
      () => this.setRefreshToken(refreshToken, expiresAt),
      () => this.setUserId(userId),
      () => this.setExpiresAt(expiresAt),
    ];
    return this.runExclusiveAuthWrite(async () => {
      const removalsBefore = this.removals;
      try {
        for (const step of steps) {
          await step();
          if (this.removals !== removalsBefore) throw new Error('The session was cleared during the write');
        }
      } catch (failure) {
        await this.removeItems().catch(() => undefined);
        throw this.report('setAllAuthData', 'Failed to set all auth data', 'auth', failure);
      }
    });
  }

  async clearAuthData(): Promise<void> {
    await this.clearWhen(async () => true);
  }

  /**
   * Clears the session only while it is still the one of this token, and tells whether it did.
   * For answers that may come after another user has signed in.
   */
  clearAuthDataOf(accessToken: string): Promise<boolean> {
    return this.clearWhen(async () => (await this.getAccessToken()) === accessToken);
  }

  /** Clears what a session has left that expired, which is the user's id, and tells whether there was one. */
  clearExpiredSession(): Promise<boolean> {
    // The entry with the expiry tells, since it is gone once the session has expired. A missing token tells
    // nothing: the key store may only fail to give it today.
    const isExpired = async () => (await this.storage.get(KEYS.EXPIRES_AT, {namespace})) === null;
    return this.clearWhen(async () => (await isExpired()) && Boolean(await this.getUserId()));
  }

  /** Refreshes a session that expires soon, where a way to do so is registered. */
  async refreshTokenIfNeeded(): Promise<boolean> {
    if (!(await this.isTokenExpiringSoon()) || !this.tokenRefreshCallback) return false;
    const refreshToken = await this.getRefreshToken();
    if (!refreshToken) return false;
    try {
      await this.setAllAuthData(await this.tokenRefreshCallback(refreshToken));
      return true;
    } catch {
      this.report('refreshTokenIfNeeded', 'Failed to refresh token');
      return false;
    }
  }

  /** Runs a write after all earlier ones. The caller gets its outcome; the writes behind it do not mind a failure. */
  runExclusiveAuthWrite<T>(write: () => Promise<T>): Promise<T> {
    const link = Promise.all([this.authWriteChain, this.clearing]).then(async () => {
      this.authWriteInProgress = true;
      try {
        return await write();
      } finally {
        this.authWriteInProgress = false;
      }
    });
    this.authWriteChain = settled(link);
    return link;
  }

  /** Fails with "Auth write wait timeout" when the queue takes longer. */
  async waitForAuthWriteComplete(timeoutMs = WRITE_WAIT_MS): Promise<void> {
    if (this.authWriteInProgress) await within(timeoutMs, this.authWriteChain);
  }

  setTokenRefreshCallback(callback: TokenRefreshCallback): void {
    this.tokenRefreshCallback = callback;
  }

  hasTokenRefreshCallback(): boolean {
    return this.tokenRefreshCallback !== undefined;
  }

  private waitBriefly(): Promise<void> {
    return this.waitForAuthWriteComplete().catch(() => undefined);
  }

  private clearWhen(isWanted: () => Promise<boolean>): Promise<boolean> {
    // Taken now: only writes called before this clear hold it up, and those called after it wait for it.
    const earlierWrites = settled(within(WRITE_WAIT_MS, this.authWriteChain));
    const clear = earlierWrites.then(async () => {
      if (!(await isWanted())) return false;
      this.removals++;
      try {
        await this.removeItems();
      } catch (failure) {
        throw this.report('clearAuthData', 'Failed to clear auth data', undefined, failure);
      }
      return true;
    });
    this.clearing = Promise.all([this.clearing, settled(clear)]);
    return clear;
  }

  private async removeItems(): Promise<void> {
    for (const key of ALL_KEYS) await this.storage.remove(key, {namespace});
  }

  private async removeDamagedSession(accessToken: string): Promise<void> {
    try {
      await this.clearAuthDataOf(accessToken);
    } catch (failure) {
      console.error('AuthTokenStorage: Failed to cleanup corrupted auth data:', failure);
      this.report('getAllAuthData.clearAuthData', 'Failed to clear auth data after getAllAuthData error');
    }
  }

  private async read(operation: string, message: string, key: string): Promise<string | null> {
    try {
      return (await this.storage.get<string>(key, {namespace})) || null;
    } catch (failure) {
      this.report(operation, message, key, failure);
      return null;
    }
  }

  private async write(operation: string, message: string, key: string, value: string, expires?: Date) {
    try {
      await this.storage.set(key, value, {namespace, expires});
    } catch (failure) {
      throw this.report(operation, message, key, failure);
    }
  }

  private report(operation: string, message: string, key?: string, cause?: unknown): StorageErrorImpl {
    const error = createStorageError(message, 'STORAGE_CORRUPTED', key, cause);
    logStorageError(error, `AuthTokenStorage.${operation}`);
    return error;
  }
}

/** Null for an absent text and for one that is no date. */
function toDate(text: string | null): Date | null {
  const date = new Date(text ?? NaN);
  return Number.isNaN(date.getTime()) ? null : date;
}

const settled = (promise: Promise<unknown>): Promise<void> =>
  promise.then(
    () => undefined,
    () => undefined,
  );

async function within(timeoutMs: number, promise: Promise<unknown>): Promise<void> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeout = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('Auth write wait timeout')), timeoutMs);
  });
  try {
    await Promise.race([promise, timeout]);
  } finally {
    clearTimeout(timer);
  }
}

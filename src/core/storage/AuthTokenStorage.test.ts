import AsyncStorage from '@react-native-async-storage/async-storage';
import type {AuthData} from '@/core/session/types';
import {getGlobalAuthTokenStorage, getGlobalStorageManager} from './instances';

const NOW = Date.parse('2026-01-05T08:00:00Z');
const MINUTE_MS = 60_000;
const tokens = getGlobalAuthTokenStorage();
const storage = getGlobalStorageManager();
const setItem = jest.mocked(AsyncStorage.setItem);
const getItem = jest.mocked(AsyncStorage.getItem);

const session = (name: string, lastsMs = 60 * MINUTE_MS): AuthData => ({
  accessToken: `${name}-access`,
  refreshToken: `${name}-refresh`,
  userId: name,
  expiresAt: new Date(Date.now() + lastsMs),
});

const storedKeys = async () => (await storage.getAllKeys()).filter(key => key.includes('.auth.'));

/** Holds the next write to the device store until the returned function is called. */
function holdNextWrite() {
  const {promise, resolve: release} = Promise.withResolvers<void>();
  const write = setItem.getMockImplementation();
  setItem.mockImplementationOnce(async (...args) => {
    await promise;
    await write?.(...args);
  });
  return release;
}

beforeEach(async () => {
  jest.useFakeTimers({now: NOW});
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  await tokens.clearAuthData();
});

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it('gives back a whole session, and none when a part is missing', async () => {
  const anna = session('anna');
  await tokens.setAllAuthData(anna);
  expect(await tokens.getAllAuthData()).toEqual(anna);
  expect(await storage.get('expires_at', {namespace: 'auth'})).toBe('2026-01-05T09:00:00.000Z');
  await storage.remove('refresh_token', {namespace: 'auth'});
  expect(await tokens.getAllAuthData()).toBeNull();
});

it.each([
  [31, false, false],
  [30, false, true],
  [0, true, true],
])('with %d minutes left: expired %p, expiring soon %p', async (minutes, isExpired, isExpiringSoon) => {
  await tokens.setAllAuthData(session('anna', minutes * MINUTE_MS));
  expect(await tokens.isTokenExpired()).toBe(isExpired);
  expect(await tokens.isTokenExpiringSoon()).toBe(isExpiringSoon);
  expect(await tokens.checkAuthStatus()).toBe(!isExpired);
});

it('forgets an expired session but for the user id', async () => {
  await tokens.setAllAuthData(session('anna', MINUTE_MS));
  jest.setSystemTime(NOW + MINUTE_MS + 1);
  expect(await tokens.getAllAuthData()).toBeNull();
  expect(await tokens.checkAuthStatus()).toBe(false);
  expect(await tokens.getUserId()).toBe('anna');
});

it('writes sessions one after another, whatever becomes of the first', async () => {
  setItem.mockRejectedValueOnce(new Error('broken'));
  const first = tokens.setAllAuthData(session('anna'));
  const second = tokens.setAllAuthData(session('ben'));
  await expect(first).rejects.toMatchObject({message: 'Failed to set all auth data', key: 'auth'});
  await second;
  expect(await tokens.getAllAuthData()).toEqual(session('ben'));
});

it('leaves nothing of a session that could not be stored whole', async () => {
  await tokens.setAllAuthData(session('anna'));
  setItem.mockRejectedValueOnce(new Error('broken'));
  await expect(tokens.setAllAuthData(session('ben'))).rejects.toThrow('Failed to set all auth data');
  expect(await storedKeys()).toEqual([]);
});

it('lets readers wait two seconds for a write that hangs', async () => {
  const release = holdNextWrite();
  const write = tokens.setAllAuthData(session('anna'));
  await jest.advanceTimersByTimeAsync(0);
  const read = jest.fn();
  void tokens.getAllAuthData().then(read);
  await jest.advanceTimersByTimeAsync(1999);
  expect(read).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(1);
  expect(read).toHaveBeenCalledWith(null);
  release();
  await write;
});

it('ends as the last call says when a sign-in and a sign-out meet', async () => {
  void tokens.setAllAuthData(session('anna'));
  void tokens.clearAuthData();
  await tokens.setAllAuthData(session('ben'));
  expect(await tokens.getAllAuthData()).toEqual(session('ben'));
  void tokens.setAllAuthData(session('cara'));
  await tokens.clearAuthData();
  expect(await storedKeys()).toEqual([]);
});

it('stays signed out when a write comes to life after the sign-out gave up waiting', async () => {
  const release = holdNextWrite();
  const write = tokens.setAllAuthData(session('anna'));
  const failure = expect(write).rejects.toThrow('Failed to set all auth data');
  await jest.advanceTimersByTimeAsync(0);
  const clear = tokens.clearAuthData();
  await jest.advanceTimersByTimeAsync(2000);
  await clear;
  release();
  await failure;
  expect(await storedKeys()).toEqual([]);
});

it('clears by token only the session of that token', async () => {
  await tokens.setAllAuthData(session('anna'));
  const signIn = tokens.setAllAuthData(session('ben'));
  // The old token is still the stored one at this moment.
  expect(await tokens.clearAuthDataOf('anna-access')).toBe(false);
  await signIn;
  expect(await tokens.getAllAuthData()).toEqual(session('ben'));
  expect(await tokens.clearAuthDataOf('ben-access')).toBe(true);
  expect(await storedKeys()).toEqual([]);
});

it('removes a session that cannot be read whole', async () => {
  await tokens.setAllAuthData(session('anna'));
  const read = getItem.getMockImplementation();
  // The user id first, then the expiry.
  getItem.mockImplementationOnce((...args) => read?.(...args) ?? Promise.resolve(null));
  getItem.mockRejectedValueOnce(new Error('broken'));
  expect(await tokens.getAllAuthData()).toBeNull();
  await jest.advanceTimersByTimeAsync(0);
  expect(await storedKeys()).toEqual([]);
});

it('refreshes only through a registered callback', async () => {
  await tokens.setAllAuthData(session('anna', MINUTE_MS));
  expect(await tokens.refreshTokenIfNeeded()).toBe(false);
  tokens.setTokenRefreshCallback(async token => session(`${token}ed`));
  expect(await tokens.refreshTokenIfNeeded()).toBe(true);
  expect(await tokens.getAccessToken()).toBe('anna-refreshed-access');
});

import {act, renderHook} from '@testing-library/react-native';
import {JSDOM} from 'jsdom';
import {AppState, type AppStateStatus} from 'react-native';
import AsyncStorage from '@react-native-async-storage/async-storage';
import {getGlobalAuthTokenStorage, getGlobalStorageManager} from '@/core/storage/instances';
import {setGlobalToastAdapter} from '@/core/toast';
import {AuthProvider, useAuthContext} from './AuthProvider';
import {shouldSuppressUnauthorizedRedirect} from './loadGuards';
import type {AuthContextValue} from './sessionStore';
import type {AuthData} from './types';
import {useAuthStorage} from '@/around/useAuthStorage';

jest.mock('@/device/browsing/otherTabs', () => jest.requireActual('@/device/browsing/otherTabs.web'));
const page = new JSDOM().window;
window.addEventListener = page.addEventListener.bind(page);
window.removeEventListener = page.removeEventListener.bind(page);

const tokens = getGlobalAuthTokenStorage();
const session = (userId: string, lastsMs = 3_600_000): AuthData => ({
  accessToken: `${userId}-access`,
  refreshToken: `${userId}-refresh`,
  userId,
  expiresAt: new Date(Date.now() + lastsMs),
});

const mount = () => renderHook(() => useAuthContext(), {wrapper: AuthProvider}).result;
const mountLoaded = async () => {
  const result = mount();
  await act(async () => undefined);
  return result;
};

beforeEach(async () => {
  jest.spyOn(console, 'log').mockImplementation(() => undefined);
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  await tokens.clearAuthData();
});

afterEach(() => {
  jest.restoreAllMocks();
  setGlobalToastAdapter(null);
});

it('shows the stored session once it is read', async () => {
  const anna = session('anna');
  await tokens.setAllAuthData(anna);
  const result = mount();
  expect(result.current).toMatchObject({authData: null, loading: true});
  expect(shouldSuppressUnauthorizedRedirect()).toBe(true);
  await act(async () => undefined);
  expect(result.current).toMatchObject({authData: anna, isAuthenticated: true, loading: false});
  expect(shouldSuppressUnauthorizedRedirect()).toBe(false);
});

it.each([
  ['a sign-in', (auth: AuthContextValue) => auth.setAuthData(session('ben')), 'ben'],
  ['a sign-out', (auth: AuthContextValue) => auth.clearAuthData(), undefined],
])('lets %s win over a load that is still reading', async (_change, change, userId) => {
  await tokens.setAllAuthData(session('anna'));
  const result = mount();
  await act(() => change(result.current));
  expect(result.current.authData?.userId).toBe(userId);
  expect((await tokens.getAllAuthData())?.userId).toBe(userId);
});

it('keeps the old session when the new one cannot be stored', async () => {
  const result = await mountLoaded();
  await act(() => result.current.setAuthData(session('anna')));
  jest.mocked(AsyncStorage.setItem).mockRejectedValueOnce(new Error('broken'));
  await act(() =>
    expect(result.current.setAuthData(session('ben'))).rejects.toThrow('Failed to set all auth data'),
  );
  expect(result.current.authData?.userId).toBe('anna');
  expect(result.current.error).toMatchObject({message: 'Failed to set all auth data'});
});

it('forgets an expired session when asked to check', async () => {
  const result = await mountLoaded();
  await act(() => result.current.setAuthData(session('anna', -1)));
  await act(() => result.current.checkAuthStatus());
  expect(result.current.isAuthenticated).toBe(false);
  expect(await tokens.getUserId()).toBe('anna');
});

it.each([
  ['Auth write wait timeout', null],
  ['broken', 'anna'],
])('after the failed load "%s" the session is %p', async (message, userId) => {
  const result = await mountLoaded();
  await act(() => result.current.setAuthData(session('anna')));
  jest.spyOn(console, 'warn').mockImplementation(() => undefined);
  jest.spyOn(tokens, 'getAllAuthData').mockRejectedValueOnce(new Error(message));
  await act(() => result.current.checkAuthStatus());
  expect(result.current.authData?.userId ?? null).toBe(userId);
  expect(await tokens.getUserId()).toBe(userId);
});

it('follows a sign-in of another browser tab', async () => {
  const result = await mountLoaded();
  await act(() => result.current.setAuthData(session('anna')));
  await tokens.setAllAuthData(session('ben'));
  await act(async () =>
    page.dispatchEvent(new page.StorageEvent('storage', {key: 'quenmark.auth.expires_at'})),
  );
  expect(result.current.authData?.userId).toBe('ben');
});

let turn: (state: AppStateStatus) => void;

/** Whoever listens hears the user turn away and back. */
function watchTurns(): void {
  const listeners = new Set<typeof turn>();
  turn = state => listeners.forEach(listener => listener(state));
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_type, listener) => {
    listeners.add(listener as typeof turn);
    return {remove: () => listeners.delete(listener as typeof turn)};
  });
}

it('looks on the return whether another window of the desktop shell has changed the user', async () => {
  watchTurns();
  const result = await mountLoaded();
  await act(() => result.current.setAuthData(session('anna')));
  Object.assign(window, {process: {type: 'renderer'}});
  await tokens.setAllAuthData(session('ben'));
  turn('background');
  await act(async () => turn('active'));
  Object.assign(window, {process: undefined});
  expect(result.current.authData?.userId).toBe('ben');
});

it.each([
  ['has signed out', 3_600_000, '您已在其他页面退出登录'],
  ['has found the session expired', 0, '登录已过期，请重新登录'],
])('says on the return why another tab ended the session: it %s', async (_why, lastsMs, text) => {
  const toast = jest.fn();
  setGlobalToastAdapter({show: toast});
  watchTurns();
  const result = await mountLoaded();
  await act(() => result.current.setAuthData(session('anna', lastsMs)));
  await tokens.clearAuthData();
  await act(async () =>
    page.dispatchEvent(new page.StorageEvent('storage', {key: 'quenmark.auth.expires_at'})),
  );
  expect(toast).not.toHaveBeenCalled();
  turn('background');
  turn('active');
  expect(toast.mock.calls.map(([told]) => told)).toEqual([text]);
});

it('writes no token to the log', async () => {
  const result = await mountLoaded();
  await act(() => result.current.setAuthData(session('anna')));
  await act(() => result.current.checkAuthStatus());
  expect(JSON.stringify(jest.mocked(console.log).mock.calls)).not.toMatch(/anna/);
});

it('needs its provider', () => {
  expect(() => renderHook(() => useAuthContext())).toThrow(
    'useAuthContext must be used within an AuthProvider',
  );
});

it('gives components outside the provider a copy of their own', async () => {
  await tokens.setAllAuthData(session('anna'));
  const first = renderHook(() => useAuthStorage()).result;
  const second = renderHook(() => useAuthStorage()).result;
  await act(async () => undefined);
  await act(() => first.current.clearAuthData());
  expect([first.current.isAuthenticated, second.current.isAuthenticated]).toEqual([false, true]);
});

it.each([
  ['keeps what the same user left', 'anna', true],
  ['removes what another user left', 'bob', false],
])('after a restart, a sign-in %s', async (_rule, next, isKept) => {
  const before = await mountLoaded();
  await act(() => before.current.setAuthData(session('anna')));
  await getGlobalStorageManager().set('chat_messages_1', ['Preisliste'], {namespace: 'chat'});
  await getGlobalStorageManager().set('email.selected_account_id', '7', {namespace: 'app'});
  await act(() => before.current.clearAuthData());

  const onOtherUser = jest.fn(() => Promise.resolve());
  const {result} = renderHook(() => useAuthContext(), {
    wrapper: props => <AuthProvider onOtherUser={onOtherUser} {...props} />,
  });
  await act(() => result.current.setAuthData(session(next)));
  const stored = JSON.stringify(await AsyncStorage.multiGet(await AsyncStorage.getAllKeys()));
  expect(stored.includes('chat_messages_1')).toBe(isKept);
  expect(stored.includes('selected_account_id')).toBe(isKept);
  expect(onOtherUser).toHaveBeenCalledTimes(isKept ? 0 : 1);
});

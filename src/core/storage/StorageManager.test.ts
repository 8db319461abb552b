import AsyncStorage from '@react-native-async-storage/async-storage';
import * as SecureStore from 'expo-secure-store';
import {
  createDefaultStorageConfig,
  createStorageManager,
  getGlobalAuthTokenStorage,
  getGlobalStorageManager,
  resetGlobalStorageInstances,
} from './instances';

const manager = getGlobalStorageManager();
const store = jest.mocked(AsyncStorage);

beforeEach(async () => {
  await AsyncStorage.clear();
  jest.clearAllMocks();
});

it('keeps values with their types, apart by namespace', async () => {
  await manager.set('flag', true);
  await manager.set('flag', ['a'], {namespace: 'chat'});
  expect(await manager.get('flag')).toBe(true);
  expect(await manager.get('flag', {namespace: 'app'})).toBe(true);
  expect(await manager.get('flag', {namespace: 'chat'})).toEqual(['a']);
  await manager.batch([
    {type: 'set', key: 'flag', value: 1},
    {type: 'remove', key: 'flag'},
  ]);
  expect(await manager.get('flag')).toBeNull();
});

it('lists full keys and takes them back', async () => {
  await AsyncStorage.setItem('@quenmark/device-id', 'of other code');
  await manager.set('chat_messages_7', [1], {namespace: 'chat'});
  const key = (await manager.getAllKeys()).find(name => name.includes('chat_messages_')) ?? '';
  expect(key).toMatch(/\.chat_messages_7$/);
  expect(await manager.get(key, {namespace: 'chat'})).toEqual([1]);
});

it('tells listeners what was stored, and nothing about a failed write', async () => {
  const listener = jest.fn();
  const stop = manager.onChange(listener);
  await manager.set('a', 1);
  store.setItem.mockRejectedValueOnce(new Error('broken'));
  await expect(manager.set('b', 2)).rejects.toMatchObject({name: 'StorageError', message: 'broken'});
  stop();
  await manager.set('c', 3);
  expect(listener.mock.calls).toEqual([[{key: 'a', newValue: 1}]]);
});

it('makes room in a full store by dropping the oldest caches, never a sign-in', async () => {
  const tokens = getGlobalAuthTokenStorage();
  const login = {accessToken: 'T', refreshToken: 'R', userId: 'u', expiresAt: new Date(Date.now() + 60_000)};
  await tokens.setAllAuthData(login);
  jest.useFakeTimers({now: Date.now()});
  for (let chat = 1; chat <= 8; chat++) {
    jest.advanceTimersByTime(1);
    await manager.set(`chat_messages_${chat}`, [], {namespace: 'chat'});
  }
  jest.useRealTimers();

  store.setItem.mockRejectedValueOnce(new Error('database or disk is full (code 13 SQLITE_FULL)'));
  await manager.set('draft', 'text');
  expect(await manager.get('draft')).toBe('text');
  const chats = (await manager.getAllKeys()).filter(key => key.includes('chat_messages_'));
  expect(chats.map(key => key.at(-1))).toEqual(['3', '4', '5', '6', '7', '8']);

  // A store that stays full gives up all caches and then says so.
  const write = store.setItem.getMockImplementation();
  store.setItem.mockRejectedValue(new Error('SQLITE_FULL'));
  await expect(manager.set('draft', 'longer')).rejects.toMatchObject({code: 'STORAGE_QUOTA_EXCEEDED'});
  store.setItem.mockImplementation(write);
  expect(await tokens.getAllAuthData()).toEqual(login);
});

it('keeps the tokens of the session in the key store and still lists them', async () => {
  await getGlobalAuthTokenStorage().setAllAuthData({
    accessToken: 'secret-access',
    refreshToken: 'secret-refresh',
    userId: 'u',
    expiresAt: new Date(Date.now() + 60_000),
  });
  const plain = await AsyncStorage.multiGet(await AsyncStorage.getAllKeys());
  expect(JSON.stringify(plain)).not.toContain('secret');
  const keys = jest.mocked(SecureStore.setItemAsync).mock.calls.map(([key]) => key);
  expect(keys).toHaveLength(2);
  expect(keys.join('')).toMatch(/^[A-Za-z0-9._-]+$/);
  expect(await manager.getAllKeys()).toEqual(expect.arrayContaining(keys));
});

it('makes one manager and one token store for the process', () => {
  expect(getGlobalStorageManager()).toBe(manager);
  const tokens = getGlobalAuthTokenStorage();
  expect(getGlobalAuthTokenStorage()).toBe(tokens);
  resetGlobalStorageInstances();
  expect(getGlobalStorageManager()).not.toBe(manager);
  expect(getGlobalAuthTokenStorage()).not.toBe(tokens);
});

it('codes what a desktop keeps, and takes an unknown platform for a browser', () => {
  expect(createDefaultStorageConfig('mobile')).toMatchObject({enableEncryption: false, maxSize: 52_428_800});
  expect(createDefaultStorageConfig('desktop')).toMatchObject({
    enableEncryption: true,
    enableCompression: true,
  });
  const warning = jest.spyOn(console, 'warn').mockImplementation(() => undefined);
  createStorageManager('android', createDefaultStorageConfig('android'));
  expect(warning).toHaveBeenCalledWith('Unknown platform: android, using web adapter');
});

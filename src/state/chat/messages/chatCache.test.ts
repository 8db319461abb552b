import AsyncStorage from '@react-native-async-storage/async-storage';
import {getGlobalStorageManager} from '@/core/storage/instances';
import {muteConsole} from '@/testing/muteConsole';
import {newChatId, StreamTestServer} from '@/testing/streamTestServer';
import {signIn} from '@/testing/testServer';
import {createChatStore} from '../chatStore';
import type {ChatMessage} from '../types';

const chat = createChatStore().getState();
let server: StreamTestServer;
let chatId: number;

const wait = (ms = 0) => jest.advanceTimersByTimeAsync(ms);
const answer = (id: number, message = `a${id}`): ChatMessage => ({id, type: 'SYSTEM', message});
const texts = () => chat.getMessagesFromMemory(chatId).map(({message}) => message);

beforeEach(async () => {
  jest.useFakeTimers({doNotFake: ['nextTick', 'queueMicrotask']});
  muteConsole();
  server = new StreamTestServer();
  chatId = newChatId();
  await signIn('T1');
});

it('counts what is cached and clears it', async () => {
  await chat.clearAllCache();
  server.messages = [answer(1)];
  await chat.getMessages(chatId);
  await wait();
  const bytes = JSON.stringify([{...answer(1), chat_id: chatId}]).length * 2;
  const cached = {
    memoryChats: 1,
    memoryMessages: 1,
    storageChatKeys: 1,
    memoryBytes: bytes,
    storageBytes: bytes,
  };
  expect(await chat.getCacheStats()).toEqual(cached);
  await chat.clearAllCache();
  expect(Object.values(await chat.getCacheStats())).toEqual([0, 0, 0, 0, 0]);
});

it('keeps the chat on screen while the caches are cleared, and reads it again', async () => {
  server.messages = [answer(1)];
  await chat.getMessages(chatId);
  const listener = jest.fn();
  const stop = chat.subscribe(chatId, listener);
  server.messages = [answer(1), answer(2)];
  await chat.clearAllCache();
  expect(texts()).toEqual(['a1']);
  await wait(2000);
  expect(listener.mock.lastCall?.[0]).toHaveLength(2);
  stop();
});

it('does not call a cache cleared that the device has kept', async () => {
  server.messages = [answer(1)];
  await chat.getMessages(chatId);
  await wait();
  jest.spyOn(getGlobalStorageManager(), 'batch').mockRejectedValueOnce(new Error('refused'));
  await expect(chat.clearAllCache()).rejects.toThrow('refused');
});

it('counts 1,000 chats in tasks no longer than that for 10', async () => {
  await chat.clearAllCache();
  for (let id = 1; id <= 1000; id += 1) chat.setMessages(id, [answer(1)]);
  const stringify = jest.spyOn(JSON, 'stringify');
  const stats = chat.getCacheStats();
  for (let turn = 0; turn < 100; turn += 1) await Promise.resolve();
  expect(stringify).toHaveBeenCalledTimes(10);
  stringify.mockRestore();
  await wait(1000);
  expect((await stats).memoryChats).toBe(1000);
});

it('stores a long chat in entries that Android can read back, and writes only what has changed', async () => {
  server.messages = Array.from({length: 12}, (_, i) => answer(i + 1, '阀'.repeat(140_000)));
  await chat.getMessages(chatId);
  await wait(2000);
  const write = jest.spyOn(getGlobalStorageManager(), 'set');
  chat.setMessages(chatId, messages => [...messages, answer(13)]);
  chat.saveToStorage(chatId);
  await wait(2000);
  expect(write.mock.calls.length).toBeLessThanOrEqual(2);

  const entries = (await AsyncStorage.getAllKeys()).filter(key => key.includes(`_${chatId}`));
  const texts = await Promise.all(entries.map(async key => (await AsyncStorage.getItem(key)) ?? ''));
  expect(Math.max(...texts.map(text => new TextEncoder().encode(text).length))).toBeLessThan(2_000_000);
  expect(texts.join('').match(/"id":/g)).toHaveLength(13);
});

import AsyncStorage from '@react-native-async-storage/async-storage';
import {act, renderHook} from '@testing-library/react-native';
import {useStorage, useStorageBatch, useStorageState, useStorageValue} from './hooks';
import {getGlobalStorageManager} from './instances';
import {useStorageSync} from '@/around/useStorageSync';

const manager = getGlobalStorageManager();
const getItem = jest.mocked(AsyncStorage.getItem);
const settle = () => act(async () => undefined);

beforeEach(async () => {
  await AsyncStorage.clear();
  getItem.mockClear();
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
});

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it('reads once, however often the screen is drawn', async () => {
  await manager.set('flag', true);
  const {result, rerender} = renderHook(() => useStorage('flag', {defaultValue: false}));
  expect(result.current).toMatchObject({value: false, loading: true});
  await settle();
  expect(result.current).toMatchObject({value: true, loading: false});
  rerender({});
  await settle();
  expect(getItem).toHaveBeenCalledTimes(1);
});

it('reads only on demand when told so, and shows the default for nothing', async () => {
  const {result} = renderHook(() => useStorage('flag', {defaultValue: true, immediate: false}));
  expect(result.current).toMatchObject({value: true, loading: false});
  await act(() => result.current.refresh());
  expect(result.current).toMatchObject({value: true, loading: false});
  expect(getItem).toHaveBeenCalledTimes(1);
});

it('follows changes of its own key and is not drawn for others', async () => {
  let draws = 0;
  const reader = renderHook(() => {
    draws++;
    return useStorageValue('flag', {defaultValue: false});
  }).result;
  const writer = renderHook(() => useStorageState('flag', {defaultValue: false})).result;
  await settle();
  const before = draws;
  await act(() => manager.set('other', 1));
  expect(draws).toBe(before);
  await act(() => writer.current[1](true));
  expect([reader.current, writer.current[0]]).toEqual([true, true]);
  expect(draws).toBe(before + 1);
  await act(() => writer.current[2]());
  expect(writer.current[0]).toBe(false);
});

it('does not bring back an old value that was read before a write', async () => {
  await manager.set('name', 'old');
  const {promise, resolve: answer} = Promise.withResolvers<string | null>();
  getItem.mockReturnValueOnce(promise);
  const {result} = renderHook(() => useStorage<string>('name'));
  await act(() => result.current.setValue('new'));
  await act(async () => answer('{"value":"old"}'));
  expect(result.current).toMatchObject({value: 'new', loading: false});
});

it('keeps the value and passes the failure on when a write fails', async () => {
  const {result} = renderHook(() => useStorage('name', {defaultValue: 'old'}));
  await settle();
  jest.mocked(AsyncStorage.setItem).mockRejectedValueOnce(new Error('broken'));
  await act(() => expect(result.current.setValue('new')).rejects.toThrow('broken'));
  expect(result.current).toMatchObject({value: 'old', error: {message: 'broken'}});
});

it('reads and writes several entries in order', async () => {
  const {result} = renderHook(() => useStorageBatch());
  await result.current.batchSet([
    {key: 'a', value: 1},
    {key: 'b', value: 2},
  ]);
  await result.current.batchRemove(['a']);
  expect(await result.current.batchGet(['a', 'b'])).toEqual([
    {key: 'a', value: null},
    {key: 'b', value: 2},
  ]);
});

it('reads its keys at intervals and on their changes until it is stopped', async () => {
  jest.useFakeTimers();
  const rounds = jest.spyOn(console, 'debug').mockImplementation(() => undefined);
  const {result, rerender, unmount} = renderHook(() => useStorageSync({keys: ['a'], syncInterval: 1000}));
  await settle();
  expect(rounds).toHaveBeenCalledTimes(1);
  rerender({});
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(rounds).toHaveBeenCalledTimes(2);
  await act(() => manager.set('a', 1));
  expect(rounds).toHaveBeenCalledTimes(3);

  act(() => result.current.stopSync());
  await act(() => manager.set('a', 2));
  await act(() => jest.advanceTimersByTimeAsync(5000));
  expect(result.current.syncStatus).toBe('stopped');
  expect(rounds).toHaveBeenCalledTimes(3);
  unmount();
  expect(jest.getTimerCount()).toBe(0);
});

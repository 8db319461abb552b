import {muteConsole} from '@/testing/muteConsole';
import {noteConnection} from './connection';
import {onReconnect} from './onReconnect';

it('looks for a lost network by itself, and tells once that it is back', async () => {
  muteConsole();
  jest.useFakeTimers();
  let isThere = false;
  const network = jest.fn(async () => {
    if (!isThere) throw new TypeError('Failed to fetch');
    return new Response();
  });
  globalThis.fetch = network as typeof fetch;
  const told = jest.fn();
  const stop = onReconnect(told);

  noteConnection(true);
  await jest.advanceTimersByTimeAsync(10_000);
  const looks = network.mock.calls.length;
  expect(looks).toBeGreaterThan(1);
  // However many wait for it, it is looked for once.
  const others = [1, 2, 3].map(() => onReconnect(told));
  await jest.advanceTimersByTimeAsync(10_000);
  expect(network.mock.calls.length).toBeLessThan(3 * looks);
  others.forEach(stopOther => stopOther());
  expect(told).not.toHaveBeenCalled();
  isThere = true;
  await jest.advanceTimersByTimeAsync(5000);
  expect(told).toHaveBeenCalledTimes(1);

  network.mockClear();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(network).not.toHaveBeenCalled();
  stop();
  jest.useRealTimers();
});

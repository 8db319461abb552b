import {AppState, type AppStateStatus} from 'react-native';
import {watchForeground} from './foregroundWatch';

const handlers = {onLeave: jest.fn(), onReady: jest.fn()};
let change: (state: AppStateStatus) => void;
let probe: jest.Mock;
let stop: () => void;

const wait = (ms = 0) => jest.advanceTimersByTimeAsync(ms);

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, 'log').mockImplementation(() => undefined);
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_type, listener) => {
    change = listener as typeof change;
    return {remove: jest.fn()} as never;
  });
  probe = jest.fn(async () => ({status: 404}));
  globalThis.fetch = probe;
  Object.values(handlers).forEach(handler => handler.mockClear());
  stop = watchForeground(handlers);
});

it('goes on as soon as the backend answers at all', async () => {
  change('background');
  expect(handlers.onLeave).toHaveBeenCalledTimes(1);
  change('active');
  await wait();
  expect(handlers.onReady).toHaveBeenCalledTimes(1);
});

it('looks for the network ten times and then lets streams try by themselves', async () => {
  probe.mockImplementation(() => Promise.reject(new TypeError('away')));
  change('active');
  await wait(21_499);
  expect([probe.mock.calls.length, handlers.onReady.mock.calls.length]).toEqual([9, 0]);
  await wait(1);
  expect([probe.mock.calls.length, handlers.onReady.mock.calls.length]).toEqual([10, 1]);
});

it('gives a silent network up after two and a half seconds', async () => {
  probe.mockImplementation(
    (_address, {signal}: {signal: AbortSignal}) =>
      new Promise((_resolve, reject) => signal.addEventListener('abort', () => reject(new Error('late')))),
  );
  change('active');
  await wait(2999);
  expect(probe).toHaveBeenCalledTimes(1);
  await wait(1);
  expect(probe).toHaveBeenCalledTimes(2);
});

it.each([
  ['the app leaves again', () => change('background'), 0],
  // Nobody else would let streams start again.
  ['nobody watches any more', () => stop(), 1],
])('drops a late answer when %s', async (_case, interrupt, timesReady) => {
  const answer = Promise.withResolvers<object>();
  probe.mockImplementation(() => answer.promise);
  change('active');
  await wait();
  interrupt();
  answer.resolve({});
  await wait(10_000);
  expect(handlers.onReady).toHaveBeenCalledTimes(timesReady);
});

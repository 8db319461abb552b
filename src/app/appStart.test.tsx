import {act, render, screen} from '@testing-library/react-native';
import {AppState, Text, type AppStateStatus} from 'react-native';
import {TestServer} from '@/testing/testServer';
import {NavigationWrapper} from './NavigationWrapper';
import {wakeBackendWhenInFront} from './wakeBackend';

beforeEach(() => {
  for (const level of ['log', 'warn', 'error'] as const) {
    jest.spyOn(console, level).mockImplementation(() => undefined);
  }
});

afterEach(() => jest.restoreAllMocks());

it.each<[rule: string, states: AppStateStatus[], wakes: number]>([
  ['at a start in front', ['active'], 1],
  ['not behind, but at the first return', ['background', 'active'], 1],
  ['after each time away', ['active', 'inactive', 'active', 'background', 'active'], 3],
  ['not for the same state again', ['active', 'active'], 1],
])('wakes the backend %s', (_rule, [first, ...others], wakes) => {
  const server = new TestServer();
  const listen = jest.spyOn(AppState, 'addEventListener');
  Object.assign(AppState, {currentState: first});
  wakeBackendWhenInFront();
  const tell = listen.mock.calls.at(-1)?.[1] as (state: AppStateStatus) => void;
  others.forEach(tell);
  expect(server.requests.map(({path}) => path)).toEqual(Array(wakes).fill('/ping'));
  expect(server.last?.headers).toEqual({});
});

it.each([
  [32, 0],
  [33, 1],
])('asks on Android level %d for notifications %d times', async (level, times) => {
  await jest.isolateModulesAsync(async () => {
    const {PermissionsAndroid, Platform}: typeof import('react-native') = require('react-native');
    Object.defineProperty(Platform, 'Version', {value: level});
    const ask = jest.spyOn(PermissionsAndroid, 'request').mockResolvedValue('denied');
    const {
      askForNotifications,
    }: typeof import('@/device/media/permissions') = require('@/device/media/permissions');
    await askForNotifications();
    expect(ask).toHaveBeenCalledTimes(times);
  });
});

it('holds the screens back for 200 ms', () => {
  jest.useFakeTimers();
  const {unmount} = render(
    <NavigationWrapper>
      <Text>对话</Text>
    </NavigationWrapper>,
  );
  act(() => jest.advanceTimersByTime(199));
  expect(screen.queryByText('对话')).toBeNull();
  act(() => jest.advanceTimersByTime(1));
  expect(screen.getByText('对话')).toBeTruthy();
  unmount();
  render(<NavigationWrapper />).unmount();
  expect(jest.getTimerCount()).toBe(0);
  jest.useRealTimers();
});

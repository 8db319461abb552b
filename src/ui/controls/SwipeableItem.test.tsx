import {act, fireEvent, render, screen} from '@testing-library/react-native';
import {Text} from 'react-native';
import {ColorThemeProvider} from '../ColorThemeProvider';
import {SwipeableItem} from './SwipeableItem';

const locks: boolean[] = [];
const onDelete = jest.fn();
const onOpen = jest.fn();

const row = () => (
  <ColorThemeProvider>
    <SwipeableItem
      gestureThreshold={15}
      onOpen={onOpen}
      onGestureLock={isLocked => locks.push(isLocked)}
      rightActionConfigs={[{label: '删除', onPress: onDelete}]}
    >
      <Text>文件</Text>
    </SwipeableItem>
  </ColorThemeProvider>
);

const at = (pageX: number, pageY = 0) => ({nativeEvent: {pageX, pageY}});
const touch = (event: string, place = at(0)) => fireEvent(screen.getByText('文件'), event, place);

/** Drags from 200 to the left and lets go. */
function swipe(distance: number) {
  touch('startShouldSetResponderCapture', at(200));
  touch('responderGrant');
  touch('responderMove', at(200 - distance));
  touch('responderRelease', at(200 - distance));
  act(() => jest.advanceTimersByTime(3000));
}

beforeEach(() => {
  jest.useFakeTimers();
  locks.length = 0;
  onDelete.mockClear();
  onOpen.mockClear();
  render(row());
});
afterEach(() => jest.useRealTimers());

it.each([
  ['a third of the way', 27, true],
  ['a little less', 26, false],
  ['to the right', -60, false],
])('opens after a swipe of %s: %i points', (_rule, distance, isOpen) => {
  swipe(distance);
  expect(screen.queryAllByText('删除')).toHaveLength(isOpen ? 1 : 0);
  expect(locks.at(-1)).toBe(isOpen);
});

it.each([
  ['sideways', at(180, 5), true],
  ['not far', at(186), false],
  ['mostly down', at(170, 25), false],
])('answers a drag that goes %s', (_way, place, isTaken) => {
  touch('startShouldSetResponderCapture', at(200));
  expect(touch('moveShouldSetResponder', place)).toBe(isTaken);
});

it('shows nothing again when it is closed once more', () => {
  swipe(60);
  const close = onOpen.mock.calls[0][0];
  act(close);
  act(() => jest.advanceTimersByTime(3000));
  act(close);
  expect(screen.queryByText('删除')).toBeNull();
});

it('runs an action and closes', () => {
  swipe(60);
  fireEvent.press(screen.getByText('删除'));
  act(() => jest.advanceTimersByTime(3000));
  expect(onDelete).toHaveBeenCalledTimes(1);
  expect(screen.queryByText('删除')).toBeNull();
  expect(locks.at(-1)).toBe(false);
});

it('lets the list scroll again when it goes away open', () => {
  swipe(60);
  screen.unmount();
  expect(locks.at(-1)).toBe(false);
});

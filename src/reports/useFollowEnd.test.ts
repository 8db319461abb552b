import {renderHook} from '@testing-library/react-native';
import type {NativeScrollEvent, NativeSyntheticEvent, ScrollViewInstance} from 'react-native';
import {useFollowEnd} from './useFollowEnd';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/** A view of 500 over a text of 2000, which gets another piece after the given moves. */
function scrollsAfter(offsets: number[], isGrowing: boolean): boolean {
  const scrollToEnd = jest.fn();
  const view = {current: {scrollToEnd} as unknown as ScrollViewInstance};
  const {result, rerender} = renderHook(({text}: {text: string}) => useFollowEnd(view, text, isGrowing), {
    initialProps: {text: '一'},
  });
  for (const y of offsets) {
    const nativeEvent = {contentSize: {height: 2000}, contentOffset: {y}, layoutMeasurement: {height: 500}};
    result.current.onScroll({nativeEvent} as NativeSyntheticEvent<NativeScrollEvent>);
  }
  jest.advanceTimersByTime(300);
  scrollToEnd.mockClear();
  rerender({text: '一二'});
  jest.advanceTimersByTime(20);
  return scrollToEnd.mock.calls.length > 0;
}

it.each<[string, number[], boolean, boolean?]>([
  ['follows the text from the start', [], true],
  ['stays where the user has scrolled to', [1500, 1439], false],
  ['still follows after a small move', [1500, 1440], true],
  ['follows again from near the end', [1500, 600, 1440], true],
  ['is not stopped by its own way down', [0, 700], true],
  ['leaves a finished text where it is', [], false, false],
])('%s', (_rule, offsets, isFollowed, isGrowing = true) => {
  expect(scrollsAfter(offsets, isGrowing)).toBe(isFollowed);
});

import {act, fireEvent, render, screen} from '@testing-library/react-native';
import {createRef} from 'react';
import {FlatList, TextInput, View} from 'react-native';
import {MessageList} from './MessageList';
import type {MessageListHandle} from './MessageList.types';

const box = (top: number, bottom: number) => ({getBoundingClientRect: () => ({top, bottom})});

afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

it.each([
  ['has moved out at the top', box(-40, -10), 500 + 210],
  ['is behind what floats at the bottom', box(250, 280), 500 - 80],
  ['is in view', box(120, 150), undefined],
])('a field that %s when the keyboard opens', (_case, field, offset) => {
  const scrollToOffset = jest.spyOn(FlatList.prototype, 'scrollToOffset').mockReturnValue();
  const scroller = {...box(0, 300), contains: (element: unknown) => element === field};
  jest.spyOn(FlatList.prototype, 'getNativeScrollRef').mockReturnValue(scroller as never);
  jest.spyOn(TextInput.State, 'currentlyFocusedInput').mockReturnValue(field as never);
  render(<MessageList rows={[1]} keyOf={String} renderRow={() => <View />} spaceBelow={100} />);
  const list = screen.UNSAFE_getByType(FlatList);
  const sizes = {contentSize: {width: 300, height: 2000}, layoutMeasurement: {width: 300, height: 560}};
  fireEvent.scroll(list, {nativeEvent: {contentOffset: {x: 0, y: 500}, ...sizes}});

  fireEvent(list, 'layout', {nativeEvent: {layout: {x: 0, y: 0, width: 300, height: 300}}});
  expect(scrollToOffset.mock.calls.at(-1)?.[0].offset).toBe(offset);
});

it('who goes to the newest row is not led back to one that has yet to be drawn', () => {
  jest.useFakeTimers();
  jest.spyOn(FlatList.prototype, 'scrollToOffset').mockReturnValue();
  const scrollToIndex = jest.spyOn(FlatList.prototype, 'scrollToIndex').mockReturnValue();
  const handle = createRef<MessageListHandle>();
  render(<MessageList ref={handle} rows={[1, 2]} keyOf={String} renderRow={() => <View />} />);
  const list = screen.UNSAFE_getByType(FlatList);
  handle.current!.scrollToRow(1);
  fireEvent(list, 'scrollToIndexFailed', {index: 1, averageItemLength: 500});
  const sizes = {contentSize: {width: 300, height: 2000}, layoutMeasurement: {width: 300, height: 560}};
  fireEvent.scroll(list, {nativeEvent: {contentOffset: {x: 0, y: 500}, ...sizes}});

  handle.current!.scrollToNewest();
  act(() => jest.runOnlyPendingTimers());
  expect(scrollToIndex).toHaveBeenCalledTimes(1);
});

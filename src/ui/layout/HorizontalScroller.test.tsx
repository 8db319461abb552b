import {act, fireEvent, render, screen} from '@testing-library/react-native';
import {Profiler, type ComponentProps} from 'react';
import {Dimensions, StyleSheet} from 'react-native';
import {ColorThemeProvider} from '../ColorThemeProvider';
import {GeneralHorizontalScrollView} from './HorizontalScroller';
import {followPosition} from './pinTicker';

type Report = (...rect: number[]) => void;

/** What the toolkit's stand-in answers for every view. */
const {measureInWindow} = jest.requireActual<{default: {measureInWindow: jest.Mock<void, [Report]>}}>(
  '@react-native/jest-preset/jest/MockNativeMethods',
).default;

beforeEach(() => {
  jest.useFakeTimers();
  measureInWindow.mockReset();
});
afterEach(() => jest.useRealTimers());

type Props = Partial<ComponentProps<typeof GeneralHorizontalScrollView>>;

const scrollTo = (x: number) =>
  fireEvent.scroll(screen.getByTestId('scroll'), {nativeEvent: {contentOffset: {x, y: 0}}});

const setWidths = (container: number, content: number) => {
  const scroll = screen.getByTestId('scroll');
  fireEvent(scroll, 'layout', {nativeEvent: {layout: {width: container, height: 400}}});
  fireEvent(scroll, 'contentSizeChange', content, 400);
};

const buttons = () => ['向左滚动', '向右滚动'].filter(name => screen.queryByRole('button', {name})).join(' ');

function draw(props: Props = {}) {
  render(<GeneralHorizontalScrollView testID="scroll" {...props} />, {wrapper: ColorThemeProvider});
}

it.each<[string, Props, number, number, string]>([
  ['nothing to scroll', {}, 302, 0, ''],
  ['the start', {}, 1000, 2, '向右滚动'],
  ['the middle', {}, 1000, 350, '向左滚动 向右滚动'],
  ['the end', {}, 1000, 698, '向左滚动'],
  ['hidden buttons', {hideScrollButtons: true}, 1000, 350, ''],
  ['scrolling switched off', {scrollEnabled: false}, 1000, 350, ''],
])('offers a step for what is out of sight: %s', (_place, props, content, x, shown) => {
  draw(props);
  setWidths(300, content);
  scrollTo(x);
  expect(buttons()).toBe(shown);
});

it('steps by part of its width and stops at the edges', () => {
  draw();
  setWidths(300, 700);
  const step = (name: string) => fireEvent.press(screen.getByRole('button', {name}));
  step('向右滚动');
  expect(buttons()).toBe('向左滚动 向右滚动');
  step('向右滚动');
  expect(buttons()).toBe('向左滚动');
  step('向左滚动');
  step('向左滚动');
  expect(buttons()).toBe('向右滚动');
});

it.each([
  ['in the middle of the window', 300, 600, 76],
  ['at the bottom when it lies above the middle', -500, 600, 552],
  ['at the top when it lies below the middle', 700, 600, 0],
  ['at the top when lower than the buttons', 300, 40, 0],
])('keeps its buttons %s, and redraws only when they move', (_place, y, height, top) => {
  const window = {width: 390, height: 800, scale: 2, fontScale: 1};
  act(() => Dimensions.set({window, screen: window}));
  measureInWindow.mockImplementation(report => report(0, y, 300, height));
  let draws = 0;
  render(
    <Profiler id="scroller" onRender={() => (draws += 1)}>
      <GeneralHorizontalScrollView testID="scroll" />
    </Profiler>,
    {wrapper: ColorThemeProvider},
  );
  setWidths(300, 700);
  expect(StyleSheet.flatten(screen.getByTestId('scroll-buttons').props.style).top).toBe(top);
  draws = 0;
  act(() => jest.advanceTimersByTime(2000));
  expect(draws).toBe(0);
});

it('measures fifty scrollers about as often as one, and still notices each that comes into sight', () => {
  let scrolled = 0;
  let measurements = 0;
  const seen: number[] = [];
  const follow = (index: number) =>
    followPosition({
      measure: report => {
        measurements += 1;
        report(index * 800 - scrolled, 400);
      },
      getWindowHeight: () => 800,
      onMeasured: y => {
        seen[index] = y;
      },
    });
  const countFor10s = () => {
    jest.advanceTimersByTime(1000);
    measurements = 0;
    jest.advanceTimersByTime(10_000);
    return measurements;
  };

  const stops = [follow(0)];
  const alone = countFor10s();
  for (let index = 1; index < 50; index += 1) stops.push(follow(index));
  expect(countFor10s()).toBeLessThanOrEqual(alone * 1.2);

  scrolled = 8000;
  jest.advanceTimersByTime(200);
  expect(seen[10]).toBe(0);

  stops.forEach(stop => stop());
  expect(countFor10s()).toBe(0);
});

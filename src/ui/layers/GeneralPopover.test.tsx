import {act, fireEvent, render, screen} from '@testing-library/react-native';
import {Profiler} from 'react';
import {StyleSheet, Text} from 'react-native';
import {GeneralPopover} from './GeneralPopover';
import {popoverPosition, type PopoverPlacement} from './popoverPosition';

type Report = (...rect: number[]) => void;

/** What the toolkit's stand-in answers for every view. */
const {measure} = jest.requireActual<{default: {measure: jest.Mock<void, [Report]>}}>(
  '@react-native/jest-preset/jest/MockNativeMethods',
).default;

const WINDOW = {x: 0, y: 0, width: 390, height: 844};
const PANEL = {width: 160, height: 120};

it.each<
  [
    string,
    PopoverPlacement,
    {x: number; y: number},
    {top: number; left: number},
    Partial<{allowFlip: boolean; width: number}>?,
  ]
>([
  ['below, left edges in line', 'bottom-start', {x: 50, y: 100}, {top: 144, left: 50}],
  ['below, in the middle', 'bottom', {x: 150, y: 100}, {top: 144, left: 110}],
  ['below, right edges in line', 'bottom-end', {x: 200, y: 100}, {top: 144, left: 120}],
  ['above when there is no room below', 'bottom-start', {x: 50, y: 760}, {top: 636, left: 50}],
  [
    'below all the same without flipping',
    'bottom',
    {x: 150, y: 760},
    {top: 712, left: 110},
    {allowFlip: false},
  ],
  ['to the left when there is no room at the right', 'right', {x: 300, y: 300}, {top: 260, left: 136}],
  ['clear of the window edge', 'bottom-end', {x: 10, y: 100}, {top: 144, left: 12}],
  ['from the margin when too wide', 'bottom', {x: 150, y: 100}, {top: 144, left: 12}, {width: 500}],
])('stands %s', (_rule, placement, at, position, {allowFlip = true, width = PANEL.width} = {}) => {
  const anchor = {...at, width: 80, height: 40};
  const request = {placement, offset: 4, allowFlip, safeMargin: 12};
  expect(popoverPosition(anchor, {...PANEL, width}, WINDOW, request)).toEqual(position);
});

it("keeps out from under the system's bars", () => {
  const betweenBars = {...WINDOW, y: 36, height: 760};
  const request = {placement: 'bottom', offset: 4, allowFlip: true, safeMargin: 12} as const;
  expect(popoverPosition({x: 150, y: 660, width: 80, height: 40}, PANEL, betweenBars, request).top).toBe(536);
});

it('follows its anchor while open, redraws only when it moves, and rests when closed', () => {
  jest.useFakeTimers();
  let x = 50;
  measure.mockImplementation(report => report(0, 0, 80, 40, x, 100));
  let draws = 0;
  const draw = (visible: boolean) => (
    <Profiler id="popover" onRender={() => (draws += 1)}>
      <GeneralPopover
        visible={visible}
        onOpenChange={onOpenChange}
        content={<Text>按国家排序</Text>}
        placement="bottom-start"
      >
        <Text>排序</Text>
      </GeneralPopover>
    </Profiler>
  );
  const onOpenChange = jest.fn();
  const pass = (frames: number) => act(() => jest.advanceTimersByTime(frames * 16));

  render(draw(true));
  const panel = () => screen.getByTestId('popover-panel', {includeHiddenElements: true});
  expect(StyleSheet.flatten(panel().props.style).opacity).toBe(0);
  fireEvent(panel(), 'layout', {nativeEvent: {layout: {width: 160, height: 120}}});
  pass(2);
  expect(StyleSheet.flatten(panel().props.style)).toMatchObject({top: 148, left: 50, opacity: 1});

  draws = 0;
  pass(300);
  expect(draws).toBe(0);
  x = 60;
  pass(2);
  expect(StyleSheet.flatten(panel().props.style).left).toBe(60);

  fireEvent.press(screen.getByTestId('popover-backdrop', {includeHiddenElements: true}));
  expect(onOpenChange.mock.calls).toEqual([[false]]);
  screen.rerender(draw(false));
  measure.mockClear();
  pass(100);
  expect(measure).not.toHaveBeenCalled();

  // Opened again, it is measured afresh before it shows.
  x = 70;
  screen.rerender(draw(true));
  expect(StyleSheet.flatten(panel().props.style).opacity).toBe(0);
  fireEvent(panel(), 'layout', {nativeEvent: {layout: {width: 160, height: 120}}});
  pass(2);
  expect(StyleSheet.flatten(panel().props.style)).toMatchObject({left: 70, opacity: 1});
  jest.useRealTimers();
});

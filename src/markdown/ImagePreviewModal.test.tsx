import {act, fireEvent, render, screen} from '@testing-library/react-native';
import {Dimensions, StyleSheet} from 'react-native';
import type {ReactTestInstance} from 'react-test-renderer';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {updateImageStyle, ImagePreviewModal} from './ImagePreviewModal';

const view = (visible: boolean, imageUrl = 'https://a.com/x.png') => (
  <ColorThemeProvider>
    <ImagePreviewModal visible={visible} imageUrl={imageUrl} onClose={() => undefined} isMobile />
  </ColorThemeProvider>
);
const picture = () => screen.getByLabelText('图片预览');
const press = (label: string) => fireEvent.press(screen.getByLabelText(label));
const zoomed = () => {
  press('放大');
  return picture();
};

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, 'warn').mockImplementation(() => undefined);
});
afterEach(() => jest.useRealTimers());

it.each([
  ['a wide picture by its width', [4000, 3000], [380, 285]],
  ['a high one by its height', [1000, 4000], [180, 720]],
  ['a small one not at all', [100, 50], [100, 50]],
] as const)('scales %s', (_what, [width, height], [fittedWidth, fittedHeight]) => {
  const fitted = updateImageStyle({width, height}, {width: 400, height: 800});
  expect(fitted.width).toBeCloseTo(fittedWidth);
  expect(fitted.height).toBeCloseTo(fittedHeight);
});

it('gives up after ten seconds, but takes a picture that comes later', () => {
  render(view(true));
  expect(screen.getByText('图片加载中...')).toBeOnTheScreen();
  expect(picture()).toHaveStyle({opacity: 0.001});
  act(() => jest.advanceTimersByTime(10_000));
  expect(screen.getByText('图片加载失败')).toBeOnTheScreen();
  fireEvent(picture(), 'load', {nativeEvent: {source: {width: 100, height: 50}}});
  expect(screen.queryByText('图片加载失败')).toBeNull();
  expect(picture()).toHaveStyle({opacity: 1, width: 100, height: 50});
});

it('lets an enlarged picture be moved up to its edges', () => {
  render(view(true));
  fireEvent(picture(), 'load', {nativeEvent: {source: {width: 9000, height: 9000}}});
  const {width} = Dimensions.get('window');
  const swipe = (by: number) => {
    const at = (pageX: number) => ({nativeEvent: {pageX, pageY: 0}});
    fireEvent(picture(), 'responderGrant', at(300));
    fireEvent(picture(), 'responderMove', at(300 + by));
  };
  const moved = () => {
    let box: ReactTestInstance | null = picture();
    while (box && StyleSheet.flatten(box.props.style)?.transform?.[0].translateX === undefined)
      box = box.parent;
    return StyleSheet.flatten(box?.props.style)?.transform[0].translateX;
  };
  swipe(50);
  expect(moved()).toBe(0);
  for (let step = 0; step < 4; step++) press('放大');
  swipe(-30);
  expect(moved()).toBe(-30);
  swipe(5000);
  expect(moved()).toBeCloseTo((width * 0.95 * 1.2 ** 4 - width) / 2);
});

it('zooms in steps up to its limits, and begins afresh with every opening', () => {
  const {rerender} = render(view(true));
  for (const scale of [1.2, 1.44, 1.728, 2.0736, 2.48832, 2.985984, 3, 3]) {
    expect(zoomed().props.style.transform?.[0].scale).toBeCloseTo(scale);
  }
  press('重置');
  for (let step = 0; step < 5; step++) press('缩小');
  expect(picture()).toHaveStyle({transform: [{scale: 0.5}]});
  rerender(view(false));
  rerender(view(true));
  expect(picture()).toHaveStyle({transform: [{scale: 1}]});
});

import {act, fireEvent, render, screen} from '@testing-library/react-native';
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

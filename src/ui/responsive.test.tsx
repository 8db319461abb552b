import {act, renderHook} from '@testing-library/react-native';
import {Dimensions} from 'react-native';
import type {SystemName} from '@/device/system';
import {coverPage, useIsPageCompact} from './layers/coveredPage';
import {breakpointUtils, getScreenInfo, useResponsive, useResponsiveValue} from './responsive';
import {useIsCompact} from './useIsCompact';

let mockSystem: SystemName = 'android';
jest.mock('@/device/system', () => ({
  ...jest.requireActual<object>('@/device/system'),
  getSystemName: () => mockSystem,
}));

const resize = (width: number, height: number) => {
  const size = {width, height, scale: 2, fontScale: 1};
  act(() => Dimensions.set({window: size, screen: size}));
};

afterEach(() => {
  mockSystem = 'android';
});

it.each([
  [767, 'mobile'],
  [768, 'tablet'],
  [1023, 'tablet'],
  [1024, 'desktop'],
  [1279, 'desktop'],
  [1280, 'wide'],
  [1535, 'wide'],
  [1536, 'ultrawide'],
  [NaN, 'desktop'],
])('a width of %d is %s', (width, breakpoint) => {
  expect(getScreenInfo(width, 800).breakpoint).toBe(breakpoint);
});

it.each<[SystemName, number, boolean, boolean]>([
  ['android', 390, true, false],
  ['android', 1280, true, false],
  ['web', 390, false, true],
  ['web', 1280, false, false],
])(
  'on %s at %d the phone layout is %s, that of a narrow browser %s',
  (system, width, isMobile, isMobileWeb) => {
    mockSystem = system;
    expect(getScreenInfo(width, 800)).toMatchObject({isMobile, isMobileWeb});
  },
);

it('takes the value of the nearest narrower size class', () => {
  resize(800, 600);
  const {result} = renderHook(() => [
    useResponsiveValue({mobile: 1, desktop: 3}, 0),
    useResponsiveValue({desktop: 3}, 0),
    useResponsiveValue({tablet: null, mobile: 1}, 0),
  ]);
  expect(result.current).toEqual([1, 0, null]);
  resize(1300, 600);
  expect(result.current).toEqual([3, 3, null]);
  expect(breakpointUtils.between('tablet', 'desktop', 1024)).toBe(false);
});

it('listens once for all readers, and redraws them for a new size only', () => {
  resize(390, 844);
  const listen = jest.spyOn(Dimensions, 'addEventListener');
  let draws = 0;
  const readers = Array.from({length: 20}, () =>
    renderHook(() => {
      draws += 1;
      return useResponsive();
    }),
  );
  expect(listen).toHaveBeenCalledTimes(1);

  draws = 0;
  resize(390, 844);
  expect(draws).toBe(0);
  resize(844, 390);
  expect(draws).toBe(20);
  expect(new Set(readers.map(reader => reader.result.current)).size).toBe(1);
  expect(readers[0]?.result.current.orientation).toBe('landscape');
});

it('redraws nobody who only asks for the layout, until the layout changes', () => {
  mockSystem = 'web';
  resize(1200, 800);
  const seen: boolean[] = [];
  renderHook(() => seen.push(useIsCompact()));
  seen.length = 0;
  for (const width of [1100, 900, 700, 500]) resize(width, 800);
  expect(seen).toEqual([true]);
});

it('arranges a page anew only once nothing lies over it any more', () => {
  mockSystem = 'web';
  resize(1200, 800);
  const {result} = renderHook(useIsPageCompact);
  const openLater = () => renderHook(useIsPageCompact).result.current;
  const uncover = [coverPage(), coverPage()];
  resize(390, 844);
  act(() => uncover[0]!());
  expect([result.current, openLater()]).toEqual([false, false]);
  act(() => uncover[1]!());
  expect(result.current).toBe(true);
});

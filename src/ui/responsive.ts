import {useMemo, useSyncExternalStore} from 'react';
import {Dimensions} from 'react-native';
import {isDesktopShell, isMobile as isPhoneBuild} from '@/core/platform';
import {keepWriting} from '@/device/input/goOnWriting';
import {breakpoints} from './designTokens';

export type Breakpoint = keyof typeof breakpoints;

export interface ScreenInfo {
  width: number;
  height: number;
  breakpoint: Breakpoint;
  /** The phone app, or the desktop shell in a narrow window. */
  isMobile: boolean;
  isTablet: boolean;
  isDesktop: boolean;
  isWide: boolean;
  isUltrawide: boolean;
  orientation: 'landscape' | 'portrait';
  /** A plain browser in a narrow window. */
  isMobileWeb: boolean;
}

const WIDEST_FIRST = ['ultrawide', 'wide', 'desktop', 'tablet', 'mobile'] as const satisfies Breakpoint[];
const FALLBACK = {width: 1024, height: 768};

const orFallback = (size: number, fallback: number) => (Number.isFinite(size) ? size : fallback);

export function getBreakpoint(width: number): Breakpoint {
  const known = orFallback(width, FALLBACK.width);
  return WIDEST_FIRST.find(name => known >= breakpoints[name]) ?? 'mobile';
}

export function getScreenInfo(givenWidth: number, givenHeight: number): ScreenInfo {
  const width = orFallback(givenWidth, FALLBACK.width);
  const height = orFallback(givenHeight, FALLBACK.height);
  const breakpoint = getBreakpoint(width);
  const isNarrow = width < breakpoints.tablet;
  const isPhone = isPhoneBuild();
  const isShell = !isPhone && isDesktopShell();
  return {
    width,
    height,
    breakpoint,
    isMobile: isPhone || (isShell && isNarrow),
    isTablet: breakpoint === 'tablet',
    isDesktop: breakpoint === 'desktop',
    isWide: breakpoint === 'wide',
    isUltrawide: breakpoint === 'ultrawide',
    orientation: width > height ? 'landscape' : 'portrait',
    isMobileWeb: !isPhone && !isShell && isNarrow,
  };
}

// One record and one listener for the whole app, however many components read it.
let current: ScreenInfo | null = null;
let stopListening: (() => void) | null = null;
const readers = new Set<() => void>();

function readWindow(): ScreenInfo {
  try {
    const {width, height} = Dimensions.get('window');
    return getScreenInfo(width, height);
  } catch (error) {
    console.warn('useResponsive: Failed to get initial screen dimensions:', error);
    return getScreenInfo(FALLBACK.width, FALLBACK.height);
  }
}

/** Keeps the same record for the same size, so an event without news redraws nothing. */
function take(next: ScreenInfo) {
  if (current && current.width === next.width && current.height === next.height) return;
  current = next;
  keepWriting();
  for (const notify of readers) notify();
}

function subscribe(notify: () => void) {
  readers.add(notify);
  if (!stopListening) {
    try {
      const subscription = Dimensions.addEventListener(
        'change',
        ({window}: {window: {width: number; height: number}}) =>
          take(getScreenInfo(window.width, window.height)),
      );
      stopListening = () => subscription.remove();
      // The window may have changed while nobody was listening.
      if (current) take(readWindow());
    } catch (error) {
      console.warn('useResponsive: Failed to set up dimension listener:', error);
      stopListening = () => {};
    }
  }
  return () => {
    readers.delete(notify);
    if (readers.size > 0) return;
    stopListening?.();
    stopListening = null;
  };
}

export function currentScreen() {
  current ??= readWindow();
  return current;
}

/** The window's size and class. With a selector the caller is drawn again only when the selected value changes. */
export function useResponsive(): ScreenInfo;
export function useResponsive<T>(select: (screen: ScreenInfo) => T): T;
export function useResponsive(select: (screen: ScreenInfo) => unknown = screen => screen) {
  return useSyncExternalStore(subscribe, () => select(currentScreen()));
}

export function useBreakpoint() {
  const {isMobile, isTablet, isDesktop, isWide, isUltrawide} = useResponsive();
  return {isMobile, isTablet, isDesktop, isWide, isUltrawide};
}

export function useOrientation() {
  const {orientation} = useResponsive();
  return {orientation, isPortrait: orientation === 'portrait', isLandscape: orientation === 'landscape'};
}

const PHONE = {
  platform: 'android',
  isIOS: false,
  isAndroid: true,
  isWeb: false,
  isDesktop: false,
  isMobile: true,
} as const;

const BROWSER = {
  platform: 'web',
  isIOS: false,
  isAndroid: false,
  isWeb: true,
  isDesktop: true,
  isMobile: false,
} as const;

export function usePlatform() {
  return isPhoneBuild() ? PHONE : BROWSER;
}

/** The value for the current size class, or for the nearest narrower one that has a value. */
export function useResponsiveValue<T>(values: Partial<Record<Breakpoint, T>>, fallback: T): T {
  const {breakpoint} = useResponsive();
  const found = WIDEST_FIRST.slice(WIDEST_FIRST.indexOf(breakpoint)).find(name => name in values);
  return found ? (values[found] as T) : fallback;
}

export function useResponsiveStyles<T>(factory: (breakpoint: Breakpoint, screen: ScreenInfo) => T): T {
  const screen = useResponsive();
  return useMemo(() => factory(screen.breakpoint, screen), [factory, screen]);
}

const isAtLeast = (name: Breakpoint, width: number) => width >= breakpoints[name];

export const breakpointUtils = {
  is: isAtLeast,
  up: isAtLeast,
  down: (name: Breakpoint, width: number) => width < breakpoints[name],
  between: (lower: Breakpoint, upper: Breakpoint, width: number) =>
    width >= breakpoints[lower] && width < breakpoints[upper],
  getValue: (name: Breakpoint): number => breakpoints[name],
};

/** For code around the app. */
export const responsiveUtils = {
  breakpointUtils,
  useResponsive,
  usePlatform,
  useResponsiveValue,
  useResponsiveStyles,
  useBreakpoint,
  useOrientation,
};

import {act, renderHook} from '@testing-library/react-native';
import {ColorThemeProvider, useThemeContext} from './ColorThemeProvider';
import {moderateFactor} from './tokens';

it.each([
  [320, 700, 0.91],
  [390, 844, 1],
  [430, 932, 1.05],
  [844, 390, 1],
  [768, 1024, 1],
  [1280, 800, 1],
])('scales sizes on a screen of %d by %d by %d', (width, height, factor) => {
  expect(moderateFactor(width, height)).toBeCloseTo(factor, 2);
});

it('serves the colours of the current theme, and an empty text for the others', () => {
  const {result} = renderHook(useThemeContext, {wrapper: ColorThemeProvider});
  const colors = () => [
    result.current.getColor('primary'),
    result.current.getColor('white'),
    result.current.getDesignedColor('link_1'),
    result.current.getDesignedColor('toString'),
    result.current.Colors.TEXT_6,
    result.current.Colors.LINK_1,
  ];
  expect(colors()).toEqual([
    'rgba(64, 210, 191, 1)',
    'rgba(255, 255, 255, 1)',
    '#008EFF',
    '',
    '#303A4A',
    '#008EFF',
  ]);
  act(() => result.current.toggleTheme());
  expect(colors()).toEqual(['rgba(237, 117, 255, 1)', '', '', '', 'rgba(255, 255, 255, 0.1)', undefined]);
  act(() => {
    result.current.toggleTheme();
    result.current.toggleTheme();
  });
  expect(result.current.theme).toBe('dark');
});

it('fails outside of its provider', () => {
  jest.spyOn(console, 'error').mockImplementation();
  expect(() => renderHook(useThemeContext)).toThrow('useThemeContext must be used within a ThemeProvider');
});

import {captureScale} from './captureScale';

it('draws at the density of the screen as long as the picture stays small', () => {
  expect(captureScale(800, 2000, 3)).toBe(3);
});

it.each([8_000, 40_000, 400_000])('keeps a view %d high within what a phone can hold', height => {
  const scale = captureScale(800, height, 3);
  expect(800 * height * scale * scale).toBeLessThanOrEqual(32_000_001);
  expect(height * scale).toBeLessThanOrEqual(32_001);
  expect(scale).toBeGreaterThan(0);
});

// A picture in memory takes four bytes a pixel: 32 million pixels are 128 MB, which phones bear.
const MAX_PIXELS = 32_000_000;
// No browser draws a canvas with a longer side.
const MAX_SIDE = 32_000;

/** Pixels for each layout unit of a captured view: the screen's own density, less for very large views. */
export function captureScale(width: number, height: number, density: number): number {
  if (width <= 0 || height <= 0) return density;
  return Math.min(density, Math.sqrt(MAX_PIXELS / (width * height)), MAX_SIDE / Math.max(width, height));
}

/**
 * The dried fish that stands for a point, drawn once: about 16 units long, nose at the left, tail at the
 * right, the eye cut out by running the other way round. Absolute points only, so that it can be laid anywhere.
 */
const FISH =
  'M.5 8.4C.2 8.1 .2 7.6 .5 7.3 2.3 5 4.5 3.6 7 3.6 9.3 3.6 11.1 4.8 12.3 6.5L13.9 4.8C14.6 4.1 15.7 4.6 15.5 5.6 15.2 7.1 15.2 8.6 15.5 10.1 15.7 11.1 14.6 11.6 13.9 10.9L12.3 9.2C11.1 10.9 9.3 12.1 7 12.1 4.5 12.1 2.3 10.7 .5 8.4Z' +
  'M4.7 5.9C4 5.9 3.5 6.4 3.5 7.1 3.5 7.8 4 8.3 4.7 8.3 5.4 8.3 5.9 7.8 5.9 7.1 5.9 6.4 5.4 5.9 4.7 5.9Z';

/** The fish as path data, its middle at (x, y), `length` long and its nose lowered by `tilt` degrees. */
export function fishPath(x: number, y: number, length: number, tilt = 22) {
  const scale = length / 15.4;
  const angle = (-tilt * Math.PI) / 180;
  const across = scale * Math.cos(angle);
  const along = scale * Math.sin(angle);
  return FISH.replace(/([\d.]+) ([\d.]+)/g, (_point, px: string, py: string) => {
    const dx = Number(px) - 8;
    const dy = Number(py) - 7.85;
    return `${(x + dx * across - dy * along).toFixed(3)} ${(y + dx * along + dy * across).toFixed(3)}`;
  });
}

import {crc32, deflateSync} from 'node:zlib';

const MOST_COLOURS = 256;
/** With its softened edges a drawing of plain colours has less, and one with a gradient many more. */
const MOST_SHADES = 3000;
/** Nobody sees a difference of this size, counted over all four channels. */
const UNSEEN = 20;

type Colour = [red: number, green: number, blue: number, alpha: number];

const colourOf = (value: number): Colour => [
  value & 255,
  (value >>> 8) & 255,
  (value >>> 16) & 255,
  value >>> 24,
];

/** Colour counts as much as it covers: that of a clear pixel is nothing. */
const distance = (a: Colour, b: Colour): number =>
  Math.abs(a[3] - b[3]) +
  [0, 1, 2].reduce((sum, at) => sum + Math.abs(a[at]! * a[3] - b[at]! * b[3]) / 255, 0);

const nearest = (colour: Colour, palette: readonly Colour[]) =>
  palette.reduce(
    (best, other, place) => {
      const far = distance(colour, other);
      return far < best.far ? {far, place} : best;
    },
    {far: Infinity, place: -1},
  );

/** The most frequent colours come first, and each further one only where none of them is near. */
function choosePalette(counts: Map<number, number>, near: number): Colour[] {
  const palette: Colour[] = [];
  for (const [value] of [...counts].toSorted((one, other) => other[1] - one[1])) {
    const colour = colourOf(value);
    if (nearest(colour, palette).far > near) palette.push(colour);
  }
  return palette;
}

function chunk(type: string, data: Uint8Array): Buffer {
  const body = Buffer.concat([Buffer.from(type), data]);
  const frame = Buffer.alloc(body.length + 8);
  frame.writeUInt32BE(data.length);
  body.copy(frame, 4);
  frame.writeUInt32BE(crc32(body), body.length + 4);
  return frame;
}

/**
 * Writes a drawing of few colours with a list of them, which takes a third of the bytes. Gives nothing for one with
 * gradients, which would show steps.
 */
export function packPicture(pixels: Uint32Array, width: number): Buffer | undefined {
  const counts = new Map<number, number>();
  for (const value of pixels) counts.set(value, (counts.get(value) ?? 0) + 1);
  if (counts.size > MOST_SHADES) return undefined;
  let palette: Colour[] = [];
  for (let near = 0; near <= UNSEEN; near += 2) {
    palette = choosePalette(counts, near);
    if (palette.length <= MOST_COLOURS) break;
  }
  if (palette.length > MOST_COLOURS) return undefined;

  const places = new Map([...counts.keys()].map(value => [value, nearest(colourOf(value), palette).place]));
  const height = pixels.length / width;
  // Each line begins with its filter: none.
  const lines = Buffer.alloc((width + 1) * height);
  pixels.forEach((value, at) => (lines[at + Math.floor(at / width) + 1] = places.get(value)!));

  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header.set([8, 3, 0, 0, 0], 8);
  return Buffer.concat([
    Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]),
    chunk('IHDR', header),
    chunk('PLTE', Buffer.from(palette.flatMap(colour => colour.slice(0, 3)))),
    chunk('tRNS', Buffer.from(palette.map(colour => colour[3]))),
    chunk('IDAT', deflateSync(lines, {level: 9})),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

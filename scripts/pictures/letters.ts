import {line} from './picture.ts';

// Letters in the hand of the glyphs: strokes on a height of 8, so that no font is needed.
const LETTERS: Record<string, {width: number; path: string}> = {
  C: {width: 6.6, path: 'M6.6 1.5a4 4 0 1 0 0 5'},
  D: {width: 5.6, path: 'M0 0v8h1.6a4 4 0 0 0 0-8Z'},
  E: {width: 4.6, path: 'M4.6 0H0v8h4.6M0 4h4'},
  F: {width: 4.6, path: 'M4.6 0H0v8M0 4h4'},
  H: {width: 5.4, path: 'M0 0v8M5.4 0v8M0 4h5.4'},
  L: {width: 4.2, path: 'M0 0v8h4.2'},
  M: {width: 7, path: 'M0 8V0l3.5 5L7 0v8'},
  N: {width: 5.6, path: 'M0 8V0l5.6 8V0'},
  O: {width: 7.4, path: 'M3.7 0a3.7 4 0 1 0 0 8 3.7 4 0 0 0 0-8Z'},
  P: {width: 5.2, path: 'M0 8V0h2.8a2.4 2.4 0 0 1 0 4.8H0'},
  R: {width: 5.2, path: 'M0 8V0h2.8a2.4 2.4 0 0 1 0 4.8H0M2.8 4.8 5.2 8'},
  S: {
    width: 5,
    path: 'M4.8 1.7C4.4.6 3.6 0 2.5 0 1.1 0 .2.8.2 2c0 2.9 4.8 1.1 4.8 4 0 1.2-1 2-2.5 2C1.2 8 .3 7.4 0 6.3',
  },
  T: {width: 5.6, path: 'M0 0h5.6M2.8 0v8'},
  V: {width: 6, path: 'm0 0 3 8 3-8'},
  X: {width: 5.4, path: 'm0 0 5.4 8M5.4 0 0 8'},
  a: {width: 5.2, path: 'M5.2 2.8V8M5.2 5.4a2.6 2.6 0 1 1-5.2 0 2.6 2.6 0 0 1 5.2 0Z'},
  e: {width: 5.2, path: 'M0 5.3h5.2a2.6 2.6 0 1 0-.9 2'},
  l: {width: 0.2, path: 'M.1-.4V8'},
  s: {
    width: 4,
    path: 'M3.8 3.7C3.4 3.1 2.8 2.8 2 2.8 1 2.8.3 3.3.3 4.1 .3 6 4 4.8 4 6.6 4 7.5 3.2 8 2.1 8 1.1 8 .4 7.7 0 7',
  },
  y: {width: 5, path: 'M0 2.8 2.5 8M5 2.8 2.1 9.3C1.7 10.2 1.1 10.6.2 10.6'},
};

/** A word centred on (x, y), `height` high. */
export function word(text: string, x: number, y: number, height: number, color: string, weight = 1.7) {
  const gap = weight + 1.1;
  const letters = [...text].map(letter => {
    const found = LETTERS[letter];
    if (!found) throw new Error(`No letter ${letter}`);
    return found;
  });
  const width = letters.reduce((sum, letter) => sum + letter.width + gap, -gap);
  const scale = height / 8;
  let left = 0;
  const drawn = letters.map(letter => {
    const placed = `<g transform="translate(${left})">${line(letter.path, color, weight)}</g>`;
    left += letter.width + gap;
    return placed;
  });
  return `<g transform="translate(${x - (width * scale) / 2} ${y - height / 2}) scale(${scale})">${drawn.join('')}</g>`;
}

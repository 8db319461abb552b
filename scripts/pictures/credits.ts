import {fishPath} from '../../src/ui/icons/fish.ts';
import {TEAL, fill, line, type Picture} from './picture.ts';
import {head} from './tessaly.ts';

const PINK = '#FC83BC';
const GOLD = '#FFC857';

// Not built in: only the web site shows and serves them.
const picture = (name: string, width: number, height: number, drawing: string, scale = 3): Picture => ({
  path: `../public/assets/credit/${name}_3x.png`,
  width,
  height,
  scale,
  drawing,
});

const star = (x: number, y: number, r: number) =>
  fill(
    `M${x} ${y - r}Q${x} ${y} ${x + r} ${y}Q${x} ${y} ${x} ${y + r}Q${x} ${y} ${x - r} ${y}Q${x} ${y} ${x} ${y - r}Z`,
    GOLD,
  );

const fish = (x: number, y: number, length: number, color: string) =>
  `<path d="${fishPath(x, y, length)}" fill="${color}" fill-rule="evenodd" stroke="#fff" stroke-width="2.4" paint-order="stroke"/>`;

const reward = (ground: string, shoal: string) =>
  `<rect width="56" height="56" rx="16" fill="${ground}"/>${shoal}${star(45, 11, 5)}${star(10, 45, 3)}`;

/** Soft light in the colours of the three plans, fading downwards. */
function glow(width: number, height: number): string {
  const lights = [TEAL, '#7190FF', PINK].map(
    (color, place) => `
    <radialGradient id="l${place}"><stop stop-color="${color}" stop-opacity=".2"/><stop offset="1" stop-color="${color}" stop-opacity="0"/></radialGradient>
    <ellipse cx="${width * (0.15 + place * 0.35)}" cy="0" rx="${width * 0.4}" ry="${height}" fill="url(#l${place})"/>`,
  );
  return lights.join('');
}

export const credits: Picture[] = [
  picture('free_points', 56, 56, reward('#E6FAF7', fish(28, 29, 34, TEAL))),
  picture(
    'free_points_100',
    56,
    56,
    reward('#ECF0FF', fish(32, 22, 27, '#9DB2FF') + fish(25, 34, 30, '#7190FF')),
  ),
  picture(
    'free_points_400',
    56,
    56,
    reward('#FFEEF6', fish(19, 24, 22, '#FDB5D7') + fish(34, 23, 24, '#FDB5D7') + fish(29, 36, 30, PINK)),
  ),
  picture(
    'friends',
    20,
    20,
    `<g transform="translate(7 1) scale(.06)" opacity=".55">${head}</g><g transform="translate(-.5 5) scale(.068)">${head}</g>`,
    4,
  ),
  picture(
    'no_limit',
    44,
    44,
    `<circle cx="22" cy="22" r="17" fill="${TEAL}" stroke="#fff" stroke-width="3"/>${fill(fishPath(21, 23, 21), '#fff')}${line('M37 4v8M33 8h8', PINK, 2.6)}`,
  ),
  // Stretched over the head of the membership centre; light needs no fine pixels.
  picture('credit_border', 400, 80, glow(400, 80), 1),
  picture('credit_border_3', 130, 100, glow(130, 100), 1),
];

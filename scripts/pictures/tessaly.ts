import {fill, line} from './picture.ts';

// Tessaly is a cat: dark fur, a light muzzle, eyes in the brand colour. She lives on white and on teal alike.
const FUR = '#3B485A';
const FUR_LIGHT = '#516074';
const CREAM = '#FFF8EE';
const IRIS = '#5FE0CF';
const PUPIL = '#1E2733';
const PINK = '#F7A8BE';
const GOLD = '#FFC857';
const GOLD_DARK = '#F0A93A';

/** The head on a square of 220, ears at the top. */
export const head = `
  ${fill('M22 138C22 120 29.5 110 30.5 99 31.5 77 32 54 36 37c3-10 13-12 21-6l29 22c15-4 33-4 48 0l29-22c8-6 18-4 21 6 4 17 4.5 40 5.5 62 1 11 8.5 21 8.5 39 0 38-38 58-88 58S22 176 22 138Z', FUR)}
  ${fill('M50 84c-3-16-3-28 0-39 1-4 4-4 7-2l21 16c-13 6-22 14-28 25ZM170 84c3-16 3-28 0-39-1-4-4-4-7-2l-21 16c13 6 22 14 28 25Z', PINK)}
  ${fill('M110 122c9 0 15 6 22 12 12 9 28 12 28 28 0 20-24 31-50 31s-50-11-50-31c0-16 16-19 28-28 7-6 13-12 22-12Z', CREAM)}
  ${fill('M104 50.5h12l-2 23a4 4 0 0 1-8 0Z', FUR_LIGHT)}
  ${fill('M87 53l8-1.5 2 15a3.5 3.5 0 0 1-7 1ZM133 53l-8-1.5-2 15a3.5 3.5 0 0 0 7 1Z', FUR_LIGHT)}
  ${eye(73)}${eye(147)}
  ${fill('M101 141h18c4 0 5 4 3 7l-8 8a5.6 5.6 0 0 1-8 0l-8-8c-2-3-1-7 3-7Z', PINK)}
  ${line('M110 158v4c0 7-6 11-12 11s-10-3-11-7M110 162c0 7 6 11 12 11s10-3 11-7', PUPIL, 4.5)}
`;

function eye(x: number) {
  return `
    <ellipse cx="${x}" cy="113" rx="17" ry="18" fill="${IRIS}"/>
    <ellipse cx="${x + (x < 110 ? 2 : -2)}" cy="114" rx="11.5" ry="14" fill="${PUPIL}"/>
    <circle cx="${x + 5}" cy="107" r="4.5" fill="#fff"/>`;
}

/** A dried fish, nose at the left, on 100 × 50. */
export const driedFish = `
  ${fill('M3 27C13 11 28 3 45 3c14 0 25 7 33 17l12-12c4-4 10-1 9 5-2 9-2 17 0 25 1 6-5 9-9 5L78 32C70 42 59 49 45 49 28 49 13 42 3 27Z', GOLD)}
  ${line('M48 14c5 7 5 17 0 24M61 17c4 6 4 13 0 18', GOLD_DARK, 4)}
  <circle cx="25" cy="22" r="4.5" fill="${PUPIL}"/>
`;

/** Sitting, with a dried fish in her paws, on a square of 220. */
export const sitting = `
  ${line('M158 186c30 4 42-14 34-32-5-11-17-9-17 0', FUR, 15)}
  ${fill('M62 214c-10 0-14-8-13-18 3-34 20-70 61-70s58 36 61 70c1 10-3 18-13 18Z', FUR)}
  ${fill('M110 138c20 0 30 24 30 48 0 18-12 28-30 28s-30-10-30-28c0-24 10-48 30-48Z', CREAM)}
  <g transform="translate(35 4) scale(.68)">${head}</g>
  <g transform="translate(67 158) rotate(-6 43 21) scale(.86)">${driedFish}</g>
  <ellipse cx="105" cy="195" rx="12" ry="10" fill="${CREAM}"/>
  <ellipse cx="135" cy="192" rx="12" ry="10" fill="${CREAM}"/>
  ${line('M101 200v3M109 200v3M131 197v3M139 197v3', '#D9CFC1', 2.5)}
`;

import {INK, TEAL, fill, type Picture} from './picture.ts';
import {word} from './letters.ts';
import {driedFish, head, sitting} from './tessaly.ts';

const place = (drawing: string, x: number, y: number, scale: number) =>
  `<g transform="translate(${x} ${y}) scale(${scale})">${drawing}</g>`;

/** Head and name side by side, on 172 × 48. */
const logo = place(head, 0, 0, 48 / 220) + word('Tessaly', 110, 25, 20, INK, 1.3);

/** A soft screen with Tessaly in the middle; its edges may be cut off on wider or longer screens. */
const startScreen = `
  <rect width="390" height="844" fill="#fff"/>
  <ellipse cx="195" cy="480" rx="118" ry="12" fill="#EFF2F5"/>
  ${place(sitting, 85, 266, 1)}
  ${word('Tessaly', 195, 548, 30, INK, 1.25)}
`;

/** Nothing here yet: a resting head in an empty bubble. */
const emptyMessage = `
  ${fill('M60 10c28 0 50 19 50 43S88 96 60 96c-5 0-10-.6-14-1.8L24 106a3 3 0 0 1-4.3-3.2l3-19C14.6 76 10 65 10 53c0-24 22-43 50-43Z', '#EFF2F5')}
  ${place(head, 29, 21, 62 / 220)}
`;

const thanks = `
  <rect x="2" y="2" width="144" height="47" rx="23.5" fill="#fff" stroke="#E4E9EE"/>
  ${place(head, 8, 6, 38 / 220)}
  <text x="53" y="31" font-family="Noto Sans CJK SC, sans-serif" font-weight="500" font-size="15" fill="${INK}">谢谢支持</text>
  ${place(driedFish, 118, 18, 0.2)}
`;

const siteLogo = `<rect width="32" height="32" fill="${TEAL}"/>${place(head, 3, 3, 26 / 220)}`;

/** A shield with a star, for the line that names the site's registration with the police. */
const securityBadge = `
  ${fill('M8 .5 14.5 2.6V8c0 3.5-2.6 6.2-6.5 7.5C4.1 14.2 1.5 11.5 1.5 8V2.6Z', '#E8B544')}
  ${fill('M8 2 13 3.6V8c0 2.7-1.9 4.8-5 6C4.9 12.8 3 10.7 3 8V3.6Z', '#2B4C9B')}
  ${fill('m8 4.4.9 2.2 2.4.2-1.8 1.5.5 2.3-2-1.2-2 1.2.5-2.3-1.8-1.5 2.4-.2Z', '#FFE08A')}
`;

/** Heads an announcement that brings no picture: Tessaly among falling fish. */
const announcement = `
  <linearGradient id="sky" x2="1" y2="1"><stop stop-color="#D5F6F1"/><stop offset="1" stop-color="#E3EAFF"/></linearGradient>
  <rect width="480" height="226" fill="url(#sky)"/>
  <circle cx="240" cy="150" r="132" fill="#fff" opacity=".35"/>
  <circle cx="240" cy="150" r="96" fill="#fff" opacity=".55"/>
  <g transform="rotate(-18 96 70)">${place(driedFish, 62, 52, 0.55)}</g>
  <g transform="rotate(14 70 170)" opacity=".6">${place(driedFish, 48, 156, 0.34)}</g>
  <g transform="rotate(20 392 150)">${place(driedFish, 362, 132, 0.5)}</g>
  <g transform="rotate(-10 366 66)" opacity=".6">${place(driedFish, 348, 56, 0.3)}</g>
  ${place(sitting, 150, 36, 180 / 220)}
`;

const picture = (
  path: string,
  width: number,
  height: number,
  scale: number,
  drawing: string,
  grid?: string,
): Picture => ({
  path,
  width,
  height,
  scale,
  drawing,
  grid,
});

export const brand: Picture[] = [
  picture('tessaly/tessaly_220_2x.png', 220, 220, 2, head),
  picture('tessaly/tessaly_220_3x.png', 220, 220, 3, sitting),
  picture('tessaly/tessaly_logo_2x.png', 172, 48, 2, logo),
  picture('tessaly/tessaly_logo_3x.png', 172, 48, 3, logo),
  picture('tessaly/splash.png', 390, 844, 3, startScreen),
  picture('splash.png', 220, 220, 3, head),
  picture('navigation/title.png', 59, 25, 4, word('Tessaly', 29.5, 11.5, 10.4, INK, 1.3)),
  // Not built in: the web site serves them.
  picture('../public/assets/gongan.png', 16, 16, 4, securityBadge),
  picture('../public/assets/tessaly/tessaly_32_3x.png', 32, 32, 3, siteLogo),
  picture('../public/assets/tessaly/tessaly_head_3x.png', 32, 32, 3, head, '0 0 220 220'),
  picture('../public/assets/tessaly/fatTessaly_3x.png', 360, 360, 3, sitting, '0 0 220 220'),
  picture('icon/empty-message-logo.png', 120, 120, 3, emptyMessage),
  picture('icon/loading_logo.png', 64, 64, 3, head, '0 0 220 220'),
  picture('navigation/notification_2_3x.png', 480, 226, 3, announcement),
  picture('file/file_toast.png', 148, 51, 3, thanks),
];

// What the phone itself shows. Android cuts its icons to a shape: all that matters lies in the middle two thirds.
const ground = `<rect width="108" height="108" fill="${TEAL}"/>`;

export const launcher: Picture[] = [
  picture('app/icon.png', 1024, 1024, 1, ground + place(head, 14, 13, 80 / 220), '0 0 108 108'),
  picture('app/adaptive_icon.png', 1024, 1024, 1, place(head, 18.8, 18.2, 0.32), '0 0 108 108'),
  picture(
    'app/notification_icon.png',
    96,
    96,
    1,
    fill(
      'M4 14.5C4 12 4.8 10.5 5 9.3 5 7 5.2 5 5.6 3.5c.3-1 1.3-1.2 2.1-.6l2.9 2.1a9.6 9.6 0 0 1 2.8 0l2.9-2.1c.8-.6 1.8-.4 2.1.6.4 1.5.6 3.5.6 5.8.2 1.2 1 2.7 1 5.2 0 4-3.5 6-8 6s-8-2-8-6ZM8.6 10.5a1.6 1.6 0 1 0 0 3.2 1.6 1.6 0 0 0 0-3.2ZM15.4 10.5a1.6 1.6 0 1 0 0 3.2 1.6 1.6 0 0 0 0-3.2Z',
      '#fff',
    ),
    '0 0 24 24',
  ),
];

import {fill, line, type Picture} from './picture.ts';
import {word} from './letters.ts';

const SHEET = 'M12 3h16.5L40 14.5V40a5 5 0 0 1-5 5H13a5 5 0 0 1-5-5V7a4 4 0 0 1 4-4Z';
const FOLD = 'M28.5 3 40 14.5h-8a3.5 3.5 0 0 1-3.5-3.5Z';

const sheet = (color: string) => fill(SHEET, color) + fill(FOLD, 'rgba(255,255,255,.45)');
const rows = 'M14.5 13h8M14.5 18.5h12';

/** A coloured sheet with its type in letters, two rows of "text" above. */
const typed = (name: string, color: string, letters: string, height = 7.8): Picture => ({
  path: `file/${name}.png`,
  width: 48,
  height: 48,
  scale: 3,
  drawing:
    sheet(color) + line(rows, 'rgba(255,255,255,.5)', 2.5) + word(letters, 24, 33, height, '#fff', 1.9),
});

const chart = line('M15 36v-7M21 36V23M27 36v-10M33 36V18', '#fff', 3.5);

export const fileTypes: Picture[] = [
  typed('pdf', '#F0716B', 'PDF'),
  typed('csv', '#4DBE8B', 'CSV'),
  typed('docx', '#5B8DEF', 'DOC'),
  typed('pptx', '#F59A4C', 'PPT'),
  typed('rtf', '#8C7BE8', 'RTF'),
  typed('html', '#EE7FA8', 'HTML', 6),
  typed('md', '#40C4B4', 'MD'),
  typed('txt', '#8E9BAE', 'TXT'),
  typed('xlsx', '#35A979', 'XLS'),
  {path: 'file/tendata.png', width: 48, height: 48, scale: 3, drawing: sheet('#3F6FD8') + chart},
  {
    path: 'customer/doc_type_3x.png',
    width: 24,
    height: 24,
    scale: 3,
    drawing:
      fill('M6.5 2H14l5.5 5.5V19.5A2.5 2.5 0 0 1 17 22H7a2.5 2.5 0 0 1-2.5-2.5V4a2 2 0 0 1 2-2Z', '#7FCEFF') +
      fill('M14 2l5.5 5.5H16a2 2 0 0 1-2-2Z', 'rgba(255,255,255,.55)') +
      line('M8.5 12h7M8.5 16h4.5', '#fff', 1.8),
  },
];

import {BLUE, GREY, TEAL, fill, line, type Picture} from './picture.ts';

const glyph = (name: string, drawing: string, size = 24): Picture => ({
  path: `icon/${name}.png`,
  width: size,
  height: size,
  scale: 3,
  grid: '0 0 24 24',
  drawing,
});

const FILE_SEARCH =
  'M10.5 20.5H7A2 2 0 0 1 5 18.5v-13a2 2 0 0 1 2-2h6.5L18 8v2M13.5 3.5V8H18M19 16a3.3 3.3 0 1 1-6.6 0 3.3 3.3 0 0 1 6.6 0ZM18.2 18.4l2.3 2.3';
const STARS =
  'M10.2 4c.9 4.6 2.2 5.9 6.8 6.8-4.6.9-5.9 2.2-6.8 6.8-.9-4.6-2.2-5.9-6.8-6.8C8 9.9 9.3 8.6 10.2 4ZM18 14.5c.4 1.9.9 2.4 2.8 2.8-1.9.4-2.4.9-2.8 2.8-.4-1.9-.9-2.4-2.8-2.8 1.9-.4 2.4-.9 2.8-2.8Z';
const EDIT = 'M4.5 19.5l1-4.2L16 4.8a2.26 2.26 0 0 1 3.2 3.2L8.7 18.5l-4.2 1ZM14 6.8l3.2 3.2M13.5 19.5h6';
const LINK =
  'M10 14a4 4 0 0 0 5.7 0l3.1-3.1a4 4 0 0 0-5.7-5.7L12 6.3M14 10a4 4 0 0 0-5.7 0l-3.1 3.1a4 4 0 0 0 5.7 5.7l1.1-1.1';
const LINK_BREAK =
  'M15.5 14.2l3.3-3.3a4 4 0 0 0-5.7-5.7L9.8 8.5M8.5 9.8l-3.3 3.3a4 4 0 0 0 5.7 5.7l3.3-3.3M4 7.5l2 .5M7.5 4l.5 2M20 16.5l-2-.5M16.5 20l-.5-2';
const ENVELOPE =
  'M5.5 5h13a2 2 0 0 1 2 2v10a2 2 0 0 1-2 2h-13a2 2 0 0 1-2-2V7a2 2 0 0 1 2-2ZM4 6.5l6.7 5.5a2 2 0 0 0 2.6 0L20 6.5';

export const glyphs: Picture[] = [
  glyph('file_search', line(FILE_SEARCH)),
  glyph('file_search_blue', line(FILE_SEARCH, BLUE)),
  glyph(
    'ali_refresh',
    '<rect width="24" height="24" rx="7.2" fill="#EFF2F5"/>' +
      line('M16.6 12a4.6 4.6 0 1 1-1.5-3.4l1.5 1.4M16.6 7.4V10H14', BLUE, 1),
    40,
  ),
  glyph('stars', line(STARS)),
  glyph('stars_blue', line(STARS, BLUE)),
  glyph('edit', line(EDIT)),
  glyph('edit_blue', line(EDIT, BLUE)),
  glyph(
    'ask',
    line(
      'M12 4a8 8 0 1 1-3.7 15.1L4.5 20l.9-3.8A8 8 0 0 1 12 4ZM9.8 10a2.25 2.25 0 1 1 3.3 2c-.7.4-1.1.8-1.1 1.5M12 16h.01',
    ),
  ),
  glyph(
    'text_select',
    line(
      'M4 7V5.5A1.5 1.5 0 0 1 5.5 4H7M17 4h1.5A1.5 1.5 0 0 1 20 5.5V7M20 17v1.5a1.5 1.5 0 0 1-1.5 1.5H17M7 20H5.5A1.5 1.5 0 0 1 4 18.5V17M8.5 9V8h7v1M12 8v8M10.5 16h3',
    ),
  ),
  glyph(
    'message_bubbles',
    line(
      'M9.5 4a6 5.5 0 1 1-2.7 10.4L4 15l.6-2.8A5.5 5.5 0 0 1 9.5 4ZM18.5 10.2a5 5 0 0 1 .7 6.8l.5 2.5-2.5-.5a6 6 0 0 1-6.3-1.5',
    ),
  ),
  glyph('export', line('M12 14.5V4M8 8l4-4 4 4M4.5 14v4a2 2 0 0 0 2 2h11a2 2 0 0 0 2-2v-4')),
  glyph('link', line(LINK)),
  glyph('link_break', line(LINK_BREAK)),
  glyph('link-white', line(LINK, '#fff')),
  glyph(
    'ali_chat_open',
    fill(
      'M12 3.5c5.2 0 9 3.3 9 7.5s-3.8 7.5-9 7.5c-.8 0-1.6-.1-2.3-.2L5.6 20.7a.6.6 0 0 1-.9-.6l.4-3.3C3.7 15.4 3 13.3 3 11c0-4.2 3.8-7.5 9-7.5ZM8.7 9.5a1.5 1.5 0 1 0 0 3 1.5 1.5 0 0 0 0-3ZM15.3 9.5a1.5 1.5 0 1 0 0 3 1.5 1.5 0 0 0 0-3Z',
      '#fff',
    ),
    36,
  ),
  glyph(
    'camera',
    line(
      'M8.2 6.5l1-1.7A1.6 1.6 0 0 1 10.6 4h2.8a1.6 1.6 0 0 1 1.4.8l1 1.7h2.7a2 2 0 0 1 2 2v9a2 2 0 0 1-2 2h-13a2 2 0 0 1-2-2v-9a2 2 0 0 1 2-2ZM15.5 12.8a3.5 3.5 0 1 1-7 0 3.5 3.5 0 0 1 7 0Z',
    ),
  ),
  glyph(
    'photo',
    line(
      'M6.5 4h11A2.5 2.5 0 0 1 20 6.5v11a2.5 2.5 0 0 1-2.5 2.5h-11A2.5 2.5 0 0 1 4 17.5v-11A2.5 2.5 0 0 1 6.5 4ZM10.2 8.8a1.4 1.4 0 1 1-2.8 0 1.4 1.4 0 0 1 2.8 0ZM4.3 16.5l3.6-3.6a1.5 1.5 0 0 1 2.1 0l6.8 6.9M13.3 16.2l1.7-1.7a1.5 1.5 0 0 1 2.1 0l2.8 2.7',
    ),
  ),
  glyph(
    'translate',
    line('M4 6h9M8.5 4v2M11 6c-.8 3.6-3 6.2-6.5 8M6.5 9c1 2 2.7 3.6 5 4.7M12 20l4-9.5 4 9.5M13.3 17h5.4'),
  ),
  glyph('retry', line('M18.5 9.5A7 7 0 1 0 19 12M19 5v4.5h-4.5', '#fff', 2.2)),
  glyph('find_history', line('M18 11a7 7 0 1 1-14 0 7 7 0 0 1 14 0ZM16 16l4.5 4.5M11 7.5V11l2.5 1.5')),
  glyph('email', line(ENVELOPE, '#434D5D')),
  glyph(
    'email_selected',
    fill(
      'M5.5 4.2h13a2.8 2.8 0 0 1 2.8 2.8v10a2.8 2.8 0 0 1-2.8 2.8h-13A2.8 2.8 0 0 1 2.7 17V7a2.8 2.8 0 0 1 2.8-2.8Z',
      TEAL,
    ) + line('M6.5 8.5l4.2 3.5a2 2 0 0 0 2.6 0l4.2-3.5', '#fff'),
  ),
  glyph(
    'phone',
    line(
      'M8.4 4l1.7 3.8c.3.7.2 1.4-.3 1.9L8.4 11a12 12 0 0 0 4.6 4.6l1.3-1.4c.5-.5 1.2-.6 1.9-.3L20 15.6c.7.3 1 .9.9 1.6-.2 1.9-1.7 3.3-3.7 3.3A13.8 13.8 0 0 1 3.5 6.8c0-2 1.4-3.5 3.3-3.7.7-.1 1.3.2 1.6.9Z',
    ),
  ),
  glyph(
    'report_count',
    line(
      'M13.5 3.5H7a2 2 0 0 0-2 2v13a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2V9l-5.5-5.5ZM13.5 3.5V9H19M9 17v-2.5M12 17v-4.5M15 17v-1',
    ),
  ),
  glyph(
    'business',
    line(
      'M5.5 7.5h13a2 2 0 0 1 2 2v8a2 2 0 0 1-2 2h-13a2 2 0 0 1-2-2v-8a2 2 0 0 1 2-2ZM8.5 7.5V6a1.5 1.5 0 0 1 1.5-1.5h4A1.5 1.5 0 0 1 15.5 6v1.5M3.5 12.5c5.5 2.3 11.5 2.3 17 0M12 13.3v1.5',
    ),
  ),
  glyph(
    'info_card',
    line(
      'M5.5 5h13a2 2 0 0 1 2 2v10a2 2 0 0 1-2 2h-13a2 2 0 0 1-2-2V7a2 2 0 0 1 2-2ZM10.5 10a1.8 1.8 0 1 1-3.6 0 1.8 1.8 0 0 1 3.6 0ZM6 15.5c.4-1.4 1.4-2.1 2.7-2.1s2.3.7 2.7 2.1M14.5 10H17M14.5 14H17',
    ),
  ),
  glyph(
    'thinking_check',
    fill('M12 3a9 9 0 1 0 0 18 9 9 0 0 0 0-18Z', GREY) + line('M8.2 12.3l2.6 2.6 5-5.3', '#fff', 2),
  ),
];

const TAB_GREY = '#434D5D';
const tab = (name: string, drawing: string): Picture => ({
  path: `navigation/${name}.png`,
  width: 28,
  height: 28,
  scale: 3,
  grid: '0 0 24 24',
  drawing,
});
const CHAT =
  'M12 4c5 0 8.8 3.2 8.8 7.4s-3.8 7.4-8.8 7.4c-1 0-2-.1-2.9-.4L5 20.3l.5-3.7A6.8 6.8 0 0 1 3.2 11.4C3.2 7.2 7 4 12 4Z';
const CHAT_DOTS = 'M8.3 11.5h.01M12 11.5h.01M15.7 11.5h.01';
const FOLDER =
  'M3.5 7.5a2 2 0 0 1 2-2h3.7a2 2 0 0 1 1.5.7l1.1 1.3h6.7a2 2 0 0 1 2 2v7.5a2 2 0 0 1-2 2h-13a2 2 0 0 1-2-2Z';
const EYES = 'M9 10.8v1M15 10.8v1';

export const tabs: Picture[] = [
  tab('chat_list_icon', line(CHAT, TAB_GREY) + line(CHAT_DOTS, TAB_GREY, 2)),
  tab('chat_list_selected', fill(CHAT, TEAL) + line(CHAT, TEAL) + line(CHAT_DOTS, '#fff', 2)),
  tab('file_list_icon', line(FOLDER, TAB_GREY) + line('M7.5 15h5', TAB_GREY)),
  tab('file_list_selected', fill(FOLDER, TEAL) + line(FOLDER, TEAL) + line('M7.5 15h5', '#fff')),
  tab('ali', line(CHAT, TAB_GREY, 1.45) + line(EYES, TAB_GREY, 2.2)),
  tab('ali_selected', fill(CHAT, BLUE) + line(CHAT, BLUE, 1.45) + line(EYES, '#fff', 2.2)),
  tab('ali_list_icon', line(CHAT, TAB_GREY) + line(EYES, TAB_GREY, 2.2)),
  tab('ali_list_selected', fill(CHAT, TEAL) + line(CHAT, TEAL) + line(EYES, '#fff', 2.2)),
];

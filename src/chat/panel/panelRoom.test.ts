import {panelRoom} from './panelRoom';

it.each([
  ['a wide window', 1440, 1378, {firstWidth: 504, minWidth: 320, maxWidth: 864, coversChat: false}],
  ['the same beside a list', 1440, 1110, {minWidth: 320, maxWidth: 728, coversChat: false}],
  ['a window of 1,000 to itself', 1000, 1000, {minWidth: 320, maxWidth: 600, coversChat: false}],
  ['a floating chat', 1440, 449, {minWidth: 320, maxWidth: 449, coversChat: true}],
])('shares %s with the chat', (_where, windowWidth, room, expected) => {
  const widths = panelRoom(windowWidth, room);
  expect({...widths, firstWidth: Math.round(widths.firstWidth)}).toMatchObject(expected);
});

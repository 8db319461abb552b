import {joinPages} from './listPages';

const keyOf = (row: string) => row;
/** Pages as the server gave them one after another, each with what it counted then. */
const counted = (...pages: [rows: string, total: number][]) =>
  pages.map(([rows, total]) => ({items: [...rows], total}));
const uncounted = (...pages: string[]) => pages.map(rows => ({items: [...rows], hasMore: true}));

// The list is "abcdefgh" at first, and three rows make a page.
it.each([
  ['nothing changes', counted(['abc', 8], ['def', 8]), 'abcdef', 'steady'],
  ['a row comes', counted(['abc', 8], ['cde', 9]), 'abcde', 'grown'],
  ['a row goes', counted(['abc', 8], ['efg', 7]), 'abcefg', 'torn'],
  ['a row moves up', counted(['abc', 8], ['cde', 8]), 'abcde', 'torn'],
  [
    'a row comes between answers in another order',
    counted(['abc', 8], ['cde', 9], ['gh', 8]),
    'abcdegh',
    'torn',
  ],
  ['nothing changes, and nobody counts', uncounted('abc', 'cde'), 'abcde', 'steady'],
  ['a row comes, and nobody counts', uncounted('abc', 'bcd'), 'abcd', 'grown'],
  ['a row goes, and nobody counts', uncounted('abc', 'def'), 'abcdef', 'torn'],
])('joins pages while %s', (_event, pages, rows, meanwhile) => {
  const joined = joinPages(pages, keyOf, pages.length * 3);
  expect([joined.rows.join(''), joined.meanwhile]).toEqual([rows, meanwhile]);
  expect(joined.place.unseen).toBe(meanwhile === 'torn' ? undefined : 0);
});

it('knows how many rows nobody can read, and how many are behind', () => {
  const pages = [
    {items: ['a', 'b'], sent: 3, total: 8},
    {items: ['d', 'e', 'f'], total: 8},
  ];
  expect(joinPages(pages, keyOf, 6).place).toEqual({unseen: 1, behind: 2});
});

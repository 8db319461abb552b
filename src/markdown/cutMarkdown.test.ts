import {cutMarkdown} from './cutMarkdown';

it.each([
  ['short texts not at all', '一\n\n二', ['一\n\n二']],
  ['at blank lines', '一二三四五\n六\n\n七\n\n八九十一二三', ['一二三四五\n六', '\n\n七\n\n八九十一二三']],
  [
    'no block of code',
    '一二三\n```\na\n\nb\n\nc\n```\n\n四五六七八九',
    ['一二三\n```\na\n\nb\n\nc\n```', '\n\n四五六七八九'],
  ],
  ['code that never ends only there', '```\na\n\nb\n\nc', ['```\na\n\nb\n\nc']],
])('cuts %s', (_what, text, parts) => {
  expect(cutMarkdown(text, 6)).toEqual(parts);
});

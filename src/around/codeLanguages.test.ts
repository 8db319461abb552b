import {extractCodeBlocks, getLanguageInfo} from './codeLanguages';
import {createMarkdownStyle} from './createMarkdownStyle';

it.each([
  ['TypeScript', 'TS', '$blue10', '$blue3'],
  ['c++', 'C++', '$blue10', '$blue3'],
  ['sh', 'TXT', '$gray10', '$gray3'],
  ['constructor', 'TXT', '$gray10', '$gray3'],
])('gives %s the badge %s', (language, icon, color, bgColor) => {
  expect(getLanguageInfo(language)).toEqual({icon, color, bgColor});
});

it.each([
  [
    'with and without a language',
    '```js\n a \n```\n文\n```\n\n```',
    [
      ['js', 'a'],
      ['text', ''],
    ],
  ],
  ['not after a blank behind the language', '```js \na\n```\nb\n```', [['text', 'b']]],
  ['none', '文', []],
])('finds blocks of code: %s', (_rule, text, blocks) => {
  expect(extractCodeBlocks(text)).toEqual(
    blocks.map(([language, content], index) => ({language, content, index})),
  );
});

it('offers styles in two sizes, and colours the rule only with a given colour', () => {
  expect(createMarkdownStyle(false).heading1).toMatchObject({
    fontSize: 28,
    lineHeight: 36,
    marginTop: 32,
    marginBottom: 12,
  });
  expect(createMarkdownStyle(true, 'red').heading1).toMatchObject({
    fontSize: 24,
    lineHeight: 28,
    color: 'red',
  });
  expect(createMarkdownStyle(true).strong.color).toBe('rgba(67, 77, 93, 1)');
  expect(createMarkdownStyle(true).hr.backgroundColor).toBeUndefined();
});

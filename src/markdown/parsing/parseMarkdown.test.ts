import {TEXTS_WITH_RUNS} from '@/testing/markdownTexts';
import {readMarkdown, type ReadMarkdown} from './readMarkdown';
import type {InlineNode} from '../tree';

/** The runs of a text in short: marked ones in brackets behind their kind. */
const write = (nodes: readonly InlineNode[]): string =>
  nodes
    .map(node => {
      if (node.type === 'text') return node.value;
      const inside = 'children' in node ? write(node.children) : node.value;
      return `${node.type}${node.type === 'link' ? ` ${node.url}` : ''}[${inside}]`;
    })
    .join('');

it.each(TEXTS_WITH_RUNS)('reads %s', (_what, text, runs) => {
  const [block] = readMarkdown(text).children;
  expect(block?.type === 'paragraph' && write(block.children)).toBe(runs);
});

it('makes a picture that has its line to itself a block', () => {
  expect(readMarkdown('文\n![一](x) ![二](y)\n后\n\n![三](http').children).toEqual([
    {type: 'paragraph', children: [{type: 'text', value: '文'}]},
    {type: 'image', url: 'x', alt: '一'},
    {type: 'image', url: 'y', alt: '二'},
    {type: 'paragraph', children: [{type: 'text', value: '后'}]},
  ]);
});

it('keeps the blocks of a text that grows below them', () => {
  const before = readMarkdown('# 一\n\n- 甲\n- 乙\n\n二');
  const after = readMarkdown('# 一\n\n- 甲\n- 乙\n\n二三\n\n四', before);
  expect(after.children[0]).toBe(before.children[0]);
  expect(after.children[1]).toBe(before.children[1]);
  expect(after.children).toHaveLength(4);
});

it.each([
  ['a list of bold names', '说明：\n- **甲**乙\n\n1. **丙**'],
  ['a table', '公司：\n\n| 公司 | 国家 |\n|---|---|\n| A | 德国 |'],
  ['code, a rule and a picture', '```js\nab\n```\n\n---\n\n![图](http://a/b.png)'],
])('never shows the marks of %s while it is written', (_what, text) => {
  let read: ReadMarkdown | undefined;
  for (let end = 1; end <= text.length; end++) {
    read = readMarkdown(text.slice(0, end), read);
    expect(JSON.stringify(read.children)).not.toMatch(/[*|`\u200b]|--|"(?:-|!\[)/);
  }
});

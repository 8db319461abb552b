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

it.each([
  ['Chinese marks inside bold', '**重点：**内容，价格**“好”**的', 'strong[重点：]内容，价格strong[“好”]的'],
  [
    'bold words without a blank behind them',
    '**MOQ:**500 pcs, **5%**off',
    'strong[MOQ:]500 pcs, strong[5%]off',
  ],
  ['prices', '价格 $100，折后 $80，即 $x+1$ 元', '价格 $100，折后 $80，即 x+1 元'],
  ['ranges', '20~25元，100~200件，~~旧~~', '20~25元，100~200件，delete[旧]'],
  [
    'a bare address within a sentence',
    '见https://a.com/b_c(d)，欢迎。**www.a.com**后(https://a.com/_x_/y).',
    '见link https://a.com/b_c(d)[https://a.com/b_c(d)]，欢迎。' +
      'strong[link https://www.a.com[www.a.com]]后(link https://a.com/_x_/y[https://a.com/_x_/y]).',
  ],
  ['an address as the text of a link', '[https://a.com](https://b.com)', 'link https://b.com[https://a.com]'],
  ['tags and pictures within a text', '甲<b>乙</b>[1]![图](x)\n\n[1]: https://a.com', '甲乙[1]'],
  ['marks that are still open', '甲 **乙 *丙', '甲 strong[乙 emphasis[丙]]'],
  ['a link that is still open', '见[报告](https://a', '见报告'],
])('reads %s', (_what, text, runs) => {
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

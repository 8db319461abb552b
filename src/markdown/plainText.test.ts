import {escapeHtml} from '@/core/escapeHtml';
import {markdownForExport} from './markdownForExport';
import {parser} from './parsing/parser';
import {markdownToPlainText} from './plainText';

it.each([
  ['headings', '## 市场\n正文', '市场\n\n正文'],
  ['emphasis', '**很** *好* __的__ _字_', '很 好 的 字'],
  [
    'names and addresses',
    'unit_price_eur, a_b_c@d.de, https://a.de/_x_/y_z 和_字_后',
    'unit_price_eur, a_b_c@d.de, https://a.de/_x_/y_z 和_字_后',
  ],
  ['marks that stay open', '*甲 **乙 [丙 [丁](a.md) [戊](', '*甲 **乙 [丙 丁 [戊]('],
  ['a block of code', '```ts\nconst a = 1;\n```', 'const a = 1;'],
  ['code in a line', '用 `npm` 安装', '用 npm 安装'],
  ['code between long marks in a line', '```npm install```', 'npm install'],
  ['a link', '见[报告](a.md)。', '见报告。'],
  ['a table', '| 型号 | 价格 |\n|--|--|\n| A | **$5** |', '型号 | 价格\nA | $5'],
  ['a reference', '增长[[1]](https://a.de)很快', '增长[1]很快'],
  ['a picture', '![图](a.png)', '图'],
  ['lists', '前\n\n- 甲\n* 乙\n\n1. 丙\n   - 丁', '前\n• 甲\n\n• 乙\n\n1. 丙\n  • 丁'],
  ['many blank lines', '甲\n\n\n\n乙', '甲\n\n乙'],
])('reads %s', (_rule, markdown, text) => {
  expect(markdownToPlainText(markdown)).toBe(text);
});

it('keeps a text that the parser fails on as it is written, in exports too', () => {
  jest.spyOn(console, 'error').mockReturnValue();
  jest.spyOn(parser, 'parse').mockImplementation(() => {
    throw new Error('too odd');
  });
  const text = '**报价**\n\n- $5.00/件';
  expect(markdownToPlainText(text)).toBe(text);
  expect(markdownForExport(text)).toBe(text);
  jest.restoreAllMocks();
});

it('writes text that a page shows as it is', () => {
  expect(escapeHtml('<b>&amp;')).toBe('&lt;b&gt;&amp;amp;');
});

// Each of these once took four times as long for twice the text.
it.each(['[', '![', '[[', '[a](', '_a ', '\n', '`', '* '])('reads open marks in one pass: %j', mark => {
  const SHORT = 15_000;
  // Other work on the machine takes none of this process's own time.
  const costOf = (length: number) => {
    const text = mark.repeat(length / mark.length);
    const before = process.cpuUsage();
    markdownToPlainText(text);
    return process.cpuUsage(before).user / 1000;
  };
  costOf(SHORT);
  const runs = [1, 2, 3].map(() => [costOf(SHORT), costOf(4 * SHORT)] as const);
  const [short, long] = [0, 1].map(place => Math.min(...runs.map(run => run[place]!)));
  // Four times the text, and not sixteen times the work.
  expect(long!).toBeLessThan(9 * short! + 100);
});

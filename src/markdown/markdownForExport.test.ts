import {markdownForExport} from './markdownForExport';

it.each([
  [
    'the cells of a table',
    '| 型号 | a\\|b | 5*3 | 5*3 |\n|--|--|--|--|\n| A | >500 | HK$ 5 | $6 |',
    '| 型号 | a\\|b | 5\\*3 | 5\\*3 |\n|--|--|--|--|\n| A | \\>500 | HK\\$ 5 | \\$6 |',
  ],
  ['lines, also within a quotation', '> 5*3\n> 6~7\n\na\nb', '> 5\\*3  \n> 6\\~7\n\na  \nb'],
  ['a list below its announcement', '说明：\n- 5*3\n  - >500', '说明：\n\n- 5\\*3\n  - \\>500'],
  ['numbers that leave one out', '1. a\n2. b\n4. c', '1. a\n2. b\n\n<!-- -->\n\n4. c'],
  ['code, formulas and links', '`5*3*2` $x_1$ [a_b](u/1/a_b.md)', '`5*3*2` $x_1$ [a\\_b](u/1/a_b.md)'],
  ['a path', 'C:\\报价_1.pdf', 'C:\\\\报价\\_1.pdf'],
  ['the surplus cells of a row', '|a|b|\n|--|--|\n|1|2|3\\|4|5|', '|a|b|\n|--|--|\n|1|2\\|3\\|4\\|5|'],
  ['lines below others', 'Eva\n--\nAcme\n---', 'Eva  \n\\--  \nAcme\n\n---'],
  [
    'what a diagram says',
    '计划：\n```mermaid\nflowchart LR\n  A[报价 5*3] --> B[寄样]\n```\n完',
    '计划：\n\n- 报价 5\\*3 → 寄样\n\n\n\n完',
  ],
  [
    'two diagrams apart, and each from a list',
    '- a\n\n```mermaid\npie\n"德国": 40\n```\n```mermaid\npie\n"法国": 30\n```\n- b',
    '- a\n\n&nbsp;\n\n- 德国：40\n\n&nbsp;\n\n\n\n- 法国：30\n\n&nbsp;\n\n\n\n- b',
  ],
  ['a sign before a number', '\\- 5 °C', '\\- 5 °C'],
])('keeps %s', (_what, markdown, exported) => {
  expect(markdownForExport(markdown)).toBe(exported);
});

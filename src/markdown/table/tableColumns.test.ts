import {readMarkdown} from '../parsing/readMarkdown';
import {
  calculateSingleTableColumnWidth,
  calculateTableColumnWidths,
  estimateTableTextWidth,
  fitTable,
  getMaxTableColumnWidths,
  isNumericLikeText,
} from './tableColumns';
import type {TableNode} from '../tree';

it.each([
  ['Name', 42.4, 60.52],
  ['Value', 42.4, 60.52],
  ['', 0, 16],
  ['德', 9.6, 26.08],
  ['😀', 32, 49.6],
  ['W'.repeat(30), 408, 280],
])('estimates %j', (text, estimate, column) => {
  expect(estimateTableTextWidth(text, 16)).toBeCloseTo(estimate);
  expect(calculateSingleTableColumnWidth(estimate)).toBeCloseTo(column);
});

it.each([
  ['fills the table', [42.4, 42.4], 300, [60.52, 239.48]],
  ['lets wide columns scroll', [42.4, 400, 400], 300, [60.52, 280, 280]],
  ['leaves the others half of the table', [400, 400], 300, [150, 280]],
  ['takes no more from the first than the others need', [200, 100], 300, [179, 121]],
  ['leaves a lone column as it is', [400], 100, [280]],
  ['waits for the table', [42.4], 0, []],
])('%s', (_rule, estimates, width, widths) => {
  const result = calculateTableColumnWidths(estimates, width);
  expect(result.map(one => Math.round(one * 100) / 100)).toEqual(widths);
});

it.each([
  ['fills the width', '| Name | Value |', 300, 16, [61, 239]],
  [
    'gives long texts what others leave',
    `| 5 | ${'长'.repeat(40)} | ${'长'.repeat(40)} |`,
    300,
    16,
    [27, 136, 136],
  ],
  ['keeps amounts whole by smaller letters', '| 客户 | US$1,250,000.00 | 备注 |', 153.2, 8, [32, 89, 32]],
  ['keeps a first amount whole that fills the table', '| US$1,250,000.00 | 客户 |', 200, 15.07, [154, 46]],
  ['lets a very long word break', `| 客户 | ${'1'.repeat(60)} |`, 240, 16, [48, 192]],
])('in a picture %s', (_rule, row, width, size, widths) => {
  const [table] = readMarkdown(`${row}\n${'|--'.repeat(row.split('|').length - 2)}|`).children;
  const rows = (table as TableNode).children;
  const fitted = fitTable(rows, getMaxTableColumnWidths(rows, 16), width, 16);
  expect(fitted.fontSize).toBeCloseTo(size);
  expect(fitted.widths.map(Math.round)).toEqual(widths);
});

it('gives Chinese and capitals the room that they need at the size of the text', () => {
  const [table] = readMarkdown('| 国家 | TEL | ab |\n|--|--|--|').children;
  const rows = (table as TableNode).children;
  expect(getMaxTableColumnWidths(rows).map(Math.round)).toEqual([19, 20, 18]);
  expect(getMaxTableColumnWidths(rows, 16).map(Math.round)).toEqual([32, 31, 18]);
});

it.each([
  ['1,234.56', true],
  ['-12%', true],
  ['¥ 3 000', true],
  ['1,23', true],
  ['42', true],
  ['12a', false],
  ['12 kg', false],
  ['1,2,3', false],
  ['', false],
])('takes %j for a number: %s', (text, isNumber) => {
  expect(isNumericLikeText(text)).toBe(isNumber);
});

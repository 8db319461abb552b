import type {MarkdownNode, TableCellNode, TableRowNode} from '../tree';

const WIDEST_COLUMN = 280;
const ESTIMATE_SIZE = 16;
const CELL_PADDING = 16;

/** Width of a character as a part of the font size; the first class that holds it counts. */
const WIDTH_CLASSES: [RegExp, number][] = [
  [/[mwMW#%&@]/, 0.85],
  [/[ABCDGHNOQRSUVXYZ0-9$€£¥]/, 0.7],
  [/[abdeghnopqsuvxyz?]/, 0.55],
  [/[cEFJKLPT_krt]/, 0.42],
  [/[fIijl!/\\|]/, 0.3],
  [/[.,;:()\-'"`\s]/, 0.25],
];
const FIRST_PICTOGRAPH = 0x1f000;
const widths = new Map<string, number>();

function characterWidth(character: string) {
  let width = widths.get(character);
  if (width === undefined) {
    width =
      WIDTH_CLASSES.find(([characters]) => characters.test(character))?.[1] ??
      (character.codePointAt(0)! > FIRST_PICTOGRAPH ? 2 : 0.6);
    widths.set(character, width);
  }
  return width;
}

export function getMarkdownNodeText(node: MarkdownNode): string {
  if ('value' in node) return node.value;
  return 'children' in node ? (node.children as MarkdownNode[]).map(getMarkdownNodeText).join('') : '';
}

export function estimateTableTextWidth(text: string, fontSize: number): number {
  let width = 0;
  for (const character of text) width += fontSize * characterWidth(character);
  return width;
}

/** The estimate takes these characters for far narrower than they are. So wide they are, or a little less. */
const REAL_WIDTHS: [RegExp, number][] = [
  [/[\u2e80-\u9fff\uac00-\ud7af\uf900-\ufaff\uff01-\uff60]/, 1],
  [/[EKP]/, 0.7],
  [/[FJLT]/, 0.63],
  [/[ck_]/, 0.56],
];
const realWidths = new Map<string, number>();

/** The room that a text needs to stand in one line. */
function getTableTextWidth(text: string, fontSize: number): number {
  let width = 0;
  for (const character of text) {
    let factor = realWidths.get(character);
    if (factor === undefined) {
      factor =
        REAL_WIDTHS.find(([characters]) => characters.test(character))?.[1] ?? characterWidth(character);
      realWidths.set(character, factor);
    }
    width += fontSize * factor;
  }
  return width;
}

// Nodes are never changed in place: of a growing table, only the new cells are measured.
const cellWidths = new WeakMap<TableCellNode, {width: number; fontSize: number}>();

function widthOfCell(cell: TableCellNode, fontSize: number): number {
  let known = cellWidths.get(cell);
  if (known?.fontSize !== fontSize) {
    const text = getMarkdownNodeText(cell);
    const width = Math.max(estimateTableTextWidth(text, ESTIMATE_SIZE), getTableTextWidth(text, fontSize));
    cellWidths.set(cell, (known = {width, fontSize}));
  }
  return known.width;
}

function widestOf(rows: readonly TableRowNode[], widthOf: (cell: TableCellNode) => number): number[] {
  const widest: number[] = [];
  for (const row of rows) {
    row.children.forEach((cell, column) => {
      widest[column] = Math.max(widest[column] ?? 0, widthOf(cell));
    });
  }
  return widest;
}

/**
 * The widest text of each column, by the estimate. With the size that the cells are drawn in, texts that need
 * more than it count with what they need, so that neither "国家" nor "TEL" is cut into two lines.
 */
export const getMaxTableColumnWidths = (rows: readonly TableRowNode[], fontSize = 0): number[] =>
  widestOf(rows, cell => widthOfCell(cell, fontSize));

/** Whether a text may need more than one line in its column. */
export const mayWrap = (text: string, fontSize: number, columnWidth: number): boolean =>
  text.includes('\n') || getTableTextWidth(text, fontSize) * 1.04 > columnWidth - CELL_PADDING;

const sumOf = (widths: readonly number[]) => widths.reduce((sum, width) => sum + width, 0);

export const calculateSingleTableColumnWidth = (estimate: number): number =>
  Math.min(WIDEST_COLUMN, estimate * 1.05 + CELL_PADDING);

/**
 * The columns behind the first fill the table if they can; if not, they keep their widths and scroll. A first
 * column that would leave them no room to be read in gives way, down to half of the table.
 */
export function calculateTableColumnWidths(estimates: readonly number[], tableWidth: number): number[] {
  if (!estimates.length || !tableWidth) return [];
  const [wanted = 0, ...others] = estimates.map(calculateSingleTableColumnWidth);
  if (!others.length) return [wanted];
  const sum = sumOf(others);
  const first = Math.min(wanted, Math.max(tableWidth - sum, tableWidth / 2));
  const room = tableWidth - first;
  return [first, ...(sum <= room ? others.map(width => (width * room) / sum) : others)];
}

/** Chinese has no blanks. Its lines are to hold at least six characters. */
const WORD = /[\u2e80-\uffff]{1,6}|[^\s\u2e80-\uffff]+/g;
/** "US$15,050,000.00" stays whole, an address may break. In sizes of its letters. */
const LONGEST_WHOLE_WORD = 11;

const widthOfLongestWord = (cell: TableCellNode) =>
  (getMarkdownNodeText(cell).match(WORD) ?? [])
    .map(word => getTableTextWidth(word, 1))
    .reduce((longest, width) => Math.min(Math.max(longest, width), LONGEST_WHOLE_WORD), 0);

/**
 * All columns side by side in the table's width. Its letters are as much smaller as it takes to leave each word and
 * amount in one line, and the room that is left goes to the columns with much text.
 */
export function fitTable(
  rows: readonly TableRowNode[],
  estimates: readonly number[],
  tableWidth: number,
  textSize: number,
): {widths: number[]; fontSize: number} {
  const longest = widestOf(rows, widthOfLongestWord);
  const room = tableWidth - longest.length * CELL_PADDING;
  const fontSize = Math.max(1, Math.min(textSize, room / sumOf(longest)));
  const least = longest.map(width => width * fontSize + CELL_PADDING);
  const wanted = calculateTableColumnWidths(estimates, tableWidth);
  const more = wanted.map((width, column) => Math.max(0, width - least[column]!));
  const portion = Math.min(1, Math.max(0, tableWidth - sumOf(least)) / (sumOf(more) || 1));
  return {fontSize, widths: least.map((width, column) => width + more[column]! * portion)};
}

/** "1,234.56", "-12%", "¥ 3 000": texts whose digits should stand in line. */
export const isNumericLikeText = (text: string): boolean =>
  /^[+-]?[$€£¥]?\s*(?:\d{1,3}(?:[,.\s]\d{3})*|\d+)(?:[,.]\d+)?%?$/.test(text.trim());

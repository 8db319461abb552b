import type {MarkdownNode, TableRowNode} from './tree';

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

const WIDE_CHARACTERS = /[\u2e80-\u9fff\uac00-\ud7af\uf900-\ufaff\uff01-\uff60]/g;
const ESTIMATED_WIDE_CHARACTER = 0.6 * ESTIMATE_SIZE;

/**
 * The widest text of each column. The estimate takes a Chinese character for little more than half as wide as
 * it is; with the size that the cells are drawn in, it counts whole, and "国家" is not cut into two lines.
 */
export function getMaxTableColumnWidths(
  rows: readonly TableRowNode[],
  wideCharacter = ESTIMATED_WIDE_CHARACTER,
): number[] {
  const widest: number[] = [];
  for (const row of rows) {
    row.children.forEach((cell, column) => {
      const text = getMarkdownNodeText(cell);
      const missing = (text.match(WIDE_CHARACTERS)?.length ?? 0) * (wideCharacter - ESTIMATED_WIDE_CHARACTER);
      widest[column] = Math.max(widest[column] ?? 0, estimateTableTextWidth(text, ESTIMATE_SIZE) + missing);
    });
  }
  return widest;
}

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
  const sum = others.reduce((total, width) => total + width, 0);
  const first = Math.min(wanted, Math.max(tableWidth - sum, tableWidth / 2));
  const room = tableWidth - first;
  return [first, ...(sum <= room ? others.map(width => (width * room) / sum) : others)];
}

/** "1,234.56", "-12%", "¥ 3 000": texts whose digits should stand in line. */
export const isNumericLikeText = (text: string): boolean =>
  /^[+-]?[$€£¥]?\s*(?:\d{1,3}(?:[,.\s]\d{3})*|\d+)(?:[,.]\d+)?%?$/.test(text.trim());

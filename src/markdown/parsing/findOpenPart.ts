import type {OuterBlock} from './parseMarkdown';

/** Where the part of a text begins that later text may still change. */
export interface OpenPart {
  /** The block that it begins in or with; the blocks before are finished. */
  block: number;
  /** Finished items or rows of that block, if it is a list or a table. */
  children: number;
  offset: number;
}

/** Where each line begins. A carriage return at the very end may be half of a line's end. */
const findLines = (text: string) => [
  0,
  ...[...text.matchAll(/\r\n|\n|\r(?!$)/g)].map(end => end.index + end[0].length),
];

/**
 * Markdown closes a block for good when the next one begins, and a list's item when the next item does. So only
 * the last block that stands can change, and in it only the last item or row.
 */
export function findOpenPart(text: string, blocks: readonly OuterBlock[]): OpenPart | null {
  const lines = findLines(text);
  const isComplete = (line: number) => line < lines.length - 1;

  /**
   * A block stands once its first line is complete: until then "-" may become a list item, a heading's underline
   * or plain text. A table needs its second line too.
   */
  const stands = ({tokens, line}: OuterBlock) =>
    isComplete(tokens[0]?.type === 'table_open' ? line + 1 : line);

  const index = blocks.findLastIndex(stands);
  const block = blocks[index];
  if (!block) return null;
  if (block.tokens[0]?.type === 'table_open') {
    const row = block.childLines.findLastIndex(isComplete);
    // The line below the header is none of the table's rows.
    const line = row === 0 ? block.line + 1 : block.childLines[row]!;
    return {block: index, children: row + 1, offset: lines[line + 1]!};
  }
  const item = block.childLines.findLastIndex(isComplete);
  if (item > 0) return {block: index, children: item, offset: lines[block.childLines[item]!]!};
  return {block: index, children: 0, offset: lines[block.line]!};
}

import type {Token} from 'markdown-it';

/**
 * Markdown closes a block for good when the next one begins. So only the last block that stands can change by what is
 * added to the text, and a text can be read on from there.
 */
export function findOpenBlock(text: string, blocks: readonly Token[][]): {index: number; offset: number} {
  // A carriage return at the very end may be half of a line's end.
  const lines = [0, ...[...text.matchAll(/\r\n|\n|\r(?!$)/g)].map(end => end.index + end[0].length)];
  const lineOf = (block: readonly Token[] | undefined) => block?.[0]?.map?.[0] ?? 0;
  // Until its first line is complete, "-" may become a list item, a rule or plain text.
  const index = blocks.findLastIndex(block => lineOf(block) + 1 < lines.length);
  return {index: Math.max(index, 0), offset: lines[lineOf(blocks[index])]!};
}

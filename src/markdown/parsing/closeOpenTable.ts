import type {Token} from 'markdown-it';

export const countColumns = (row: string) =>
  row
    .replace(/\\\|/g, '')
    .replace(/^\||\|\s*$/g, '')
    .split('|').length;

/**
 * A table is one only from its second line on; until then its header would stand there as plain text. When a text
 * ends in such a line, this adds the second one.
 */
export function closeOpenTable(text: string, blocks: readonly Token[][]): string {
  const [block, inline] = blocks.at(-1) ?? [];
  if (block?.type !== 'paragraph_open' || !inline) return text;
  const lines = inline.content.split('\n');
  const header = lines.find(line => line.startsWith('|'));
  if (!header) return text;
  const end = text.lastIndexOf(header) + header.length;
  const isLast = /^[ \t]*(?:\r?\n[ \t|:-]*)?$/.test(text.slice(end));
  return isLast ? `${text.slice(0, end)}\n${'|--'.repeat(countColumns(header))}|` : text;
}

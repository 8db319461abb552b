import type {RootContent} from 'mdast';

/** Where the part of a text begins that later text may still change. */
export interface OpenPart {
  /** The block that it begins in or with; the blocks before are finished. */
  block: number;
  /** Finished items or rows of that block, if it is a list or a table. */
  children: number;
  offset: number;
}

const startOf = (node: RootContent) => node.position!.start.offset!;

function lineStart(text: string, offset: number) {
  while (offset > 0 && text[offset - 1] !== '\n' && text[offset - 1] !== '\r') offset--;
  return offset;
}

/** Behind the line end that follows the place, or -1 when the line is still being written. */
function nextLine(text: string, offset: number) {
  return text.indexOf('\n', offset) + 1 || -1;
}

/**
 * A block stands once its first line is complete: until then "-" may become a list item, a heading's
 * underline or plain text. A table needs its second line too.
 */
function stands(text: string, node: RootContent) {
  const second = nextLine(text, startOf(node));
  return second !== -1 && (node.type !== 'table' || nextLine(text, second) !== -1);
}

/** The address that a definition names may still get a title from the lines below. */
function isApart(nodes: readonly RootContent[], index: number) {
  const before = nodes[index - 1];
  if (before?.type !== 'definition') return true;
  return before.position!.end.line < nodes[index]!.position!.start.line - 1;
}

/**
 * Markdown closes a block for good when the next one begins, and a list's item when the next item does. So only
 * the last block that stands can change, and in it only the last item or row.
 */
export function findOpenPart(text: string, nodes: readonly RootContent[]): OpenPart | null {
  const block = nodes.findLastIndex((node, index) => stands(text, node) && isApart(nodes, index));
  const node = nodes[block];
  if (!node) return null;
  if (node.type === 'list') {
    const item = node.children.findLastIndex(child => nextLine(text, startOf(child)) !== -1);
    if (item > 0) return {block, children: item, offset: lineStart(text, startOf(node.children[item]!))};
  }
  if (node.type === 'table') {
    const row = node.children.findLastIndex(child => nextLine(text, startOf(child)) !== -1);
    // The line below the header is none of the table's rows.
    const last = row === 0 ? nextLine(text, startOf(node)) : startOf(node.children[row]!);
    return {block, children: row + 1, offset: nextLine(text, last)};
  }
  return {block, children: 0, offset: lineStart(text, startOf(node))};
}

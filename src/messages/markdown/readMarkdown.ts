import type {Nodes, RootContent} from 'mdast';
import {closeOpenMarks} from './closeOpenMarks';
import {findOpenPart} from './findOpenPart';
import {parseMarkdown, toBlocks} from './parseMarkdown';
import {keepUnchanged} from './keepUnchanged';
import type {BlockNode} from './tree';

interface FinishedPart {
  blocks: BlockNode[];
  /** Length of the text that the blocks were read from. */
  length: number;
  /** The last block is a list or a table that goes on in the open part. */
  goesOn: boolean;
  /** The two lines that make what follows rows of that table. */
  tableHead: string;
  /** Names that the finished text defines, as in "[1]: https://…". */
  names: string[];
}

/** The root of the tree, with what is needed to read on. */
export interface ReadMarkdown {
  text: string;
  children: BlockNode[];
  finished: FinishedPart;
  /** Everything that the text defines. "[1]" is a reference only when "1" is among it, anywhere. */
  names: string[];
}

const NOTHING: FinishedPart = {blocks: [], length: 0, goesOn: false, tableHead: '', names: []};

/** Lets a part be read as if the definitions of the whole text stood in front of it. */
const definitionsOf = (names: readonly string[]) =>
  names.length ? `${names.map(name => `[${name}]: x\n\n`).join('')}***\n\n` : '';

function collectNames(text: string, nodes: readonly Nodes[], names: string[] = []) {
  for (const node of nodes) {
    if (node.type === 'definition' || node.type === 'footnoteDefinition') {
      const name = /^\[((?:\\.|[^\]\\])+)\]/.exec(text.slice(node.position!.start.offset))?.[1];
      if (name && !names.includes(name)) names.push(name);
    }
    if ('children' in node) collectNames(text, node.children, names);
  }
  return names;
}

interface OpenTree {
  /** What was parsed: the open text behind whatever it needs in front. */
  source: string;
  nodes: RootContent[];
  names: string[];
  leadLength: number;
}

function parseOpenText(openText: string, finished: FinishedPart, names: readonly string[]): OpenTree {
  const definitions = definitionsOf(names);
  const source = definitions + finished.tableHead + openText;
  let nodes = parseMarkdown(source).children;
  if (definitions) nodes = nodes.filter(node => node.position!.start.offset! >= definitions.length);
  return {
    source,
    nodes,
    names: openText.includes(']:') ? collectNames(source, nodes) : [],
    leadLength: source.length - openText.length,
  };
}

/** Puts blocks behind the finished ones; the first may be the rest of a list or table that they end with. */
function append(finished: FinishedPart, blocks: readonly BlockNode[]): BlockNode[] {
  const last = finished.blocks.at(-1);
  const first = blocks[0];
  if (!finished.goesOn || !last || !first) return [...finished.blocks, ...blocks];
  const before = finished.blocks.slice(0, -1);
  if (last.type === 'list' && first.type === 'list') {
    return [...before, {...last, children: [...last.children, ...first.children]}, ...blocks.slice(1)];
  }
  if (last.type === 'table' && first.type === 'table') {
    return [
      ...before,
      {...last, children: [...last.children, ...first.children.slice(1)]},
      ...blocks.slice(1),
    ];
  }
  return [...finished.blocks, ...blocks];
}

function finish(finished: FinishedPart, open: OpenTree): FinishedPart {
  const part = findOpenPart(open.source, open.nodes);
  if (!part) return finished;
  const length = finished.length + part.offset - open.leadLength;
  if (length <= finished.length) return finished;
  const nodes = open.nodes.slice(0, part.block);
  const node = open.nodes[part.block]!;
  let tableHead = '';
  if (part.children && node.type === 'list')
    nodes.push({...node, children: node.children.slice(0, part.children)});
  if (part.children && node.type === 'table') {
    nodes.push({...node, children: node.children.slice(0, part.children)});
    const start = node.position!.start.offset!;
    const secondLine = open.source.indexOf('\n', start) + 1;
    tableHead = open.source.slice(start, open.source.indexOf('\n', secondLine) + 1);
  }
  return {
    blocks: append(finished, toBlocks(nodes)),
    length,
    goesOn: part.children > 0,
    tableHead,
    names: [...new Set([...finished.names, ...collectNames(open.source, nodes)])],
  };
}

function read(
  text: string,
  finished: FinishedPart,
  names: readonly string[],
  hasNewLine: boolean,
  drawn: readonly BlockNode[],
): ReadMarkdown {
  const openText = text.slice(finished.length);
  let open = hasNewLine ? parseOpenText(openText, finished, names) : null;
  let before = finished;
  if (open) finished = finish(finished, open);

  const lastText = text.slice(finished.length);
  const closed = closeOpenMarks(lastText);
  if (!open || closed !== lastText) {
    open = parseOpenText(closed, finished, names);
    before = finished;
  }
  const children = keepUnchanged(drawn, append(before, toBlocks(open.nodes)));
  return {
    text,
    children,
    finished: {...finished, blocks: keepUnchanged(children, finished.blocks)},
    names: [...new Set([...finished.names, ...open.names])],
  };
}

const sameNames = (one: readonly string[], other: readonly string[]) => one.join('\n') === other.join('\n');

/**
 * Reads a markdown text. With the result for a shorter text that this one begins with, only the part that
 * may have changed is parsed, and blocks that did not change stay the same objects.
 */
export function readMarkdown(text: string, previous?: ReadMarkdown): ReadMarkdown {
  if (text === previous?.text) return previous;
  const drawn = previous?.children ?? [];
  const grows = previous && text.startsWith(previous.text);
  const next = grows
    ? read(text, previous.finished, previous.names, text.includes('\n', previous.text.length), drawn)
    : read(text, NOTHING, [], true, drawn);
  if (sameNames(next.names, grows ? previous.names : [])) return next;
  // A new definition turns texts far above into references.
  return read(text, NOTHING, next.names, true, drawn);
}

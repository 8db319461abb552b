import {keepUnchanged} from './keepUnchanged';
import {parseMarkdown, toBlocks} from './parseMarkdown';
import type {BlockNode, InlineNode} from '../tree';

/** The beginning of a long last paragraph: nothing that follows it can change how it reads. */
export interface BegunParagraph {
  /** Length of the whole text up to its end. */
  length: number;
  children: InlineNode[];
}

/** So much of a paragraph is read again with each piece. */
const LONG = 2_000;
/**
 * A look for a settled part costs as much as reading the paragraph, and an open mark makes every look fail. So there
 * is one for this many characters.
 */
const LOOKED_AFTER = 500;
/** So much at its end counts as open: whether a mark there is closed is decided by what stands around it. */
const OPEN_END = 200;

const SENTENCE_ENDS = /[，。；！？](?=[\u4e00-\u9fff])/g;
/** Left as text, each of these may still find its other half. */
const OPEN_MARK = /[*_`$<[\]\\]|~~/;

const hasOpenMark = (nodes: readonly InlineNode[]): boolean =>
  nodes.some(node =>
    node.type === 'text' ? OPEN_MARK.test(node.value) : 'children' in node && hasOpenMark(node.children),
  );

/** Puts runs of one paragraph together as if they had been read at once. */
function join(begun: readonly InlineNode[], rest: readonly InlineNode[]): InlineNode[] {
  const last = begun.at(-1);
  const [first, ...others] = rest;
  if (last?.type !== 'text' || first?.type !== 'text') return [...begun, ...rest];
  return [...begun.slice(0, -1), {type: 'text', value: last.value + first.value}, ...others];
}

/** The runs of a text that is one paragraph. */
function readRuns(text: string, isGrowing = false): InlineNode[] | undefined {
  const [block, ...others] = toBlocks(parseMarkdown(text, isGrowing));
  return block?.type === 'paragraph' && others.length === 0 ? block.children : undefined;
}

/** Reads on in the paragraph; undefined where what has come is no more of it. */
export function continueParagraph(begun: BegunParagraph, rest: string): BlockNode | undefined {
  const runs = readRuns(rest, true);
  return runs && {type: 'paragraph', children: join(begun.children, runs)};
}

/**
 * Takes more of the last line for settled once that has grown long. The nodes that are drawn already are kept, so that
 * the next pieces need not compare them with equal ones.
 */
export function beginParagraph(
  text: string,
  drawn: BlockNode | undefined,
  lengthBefore: number,
  begun?: BegunParagraph,
): BegunParagraph | undefined {
  if (drawn?.type !== 'paragraph') return undefined;
  const from = begun?.length ?? text.lastIndexOf('\n') + 1;
  const isDue = Math.floor(text.length / LOOKED_AFTER) > Math.floor(lengthBefore / LOOKED_AFTER);
  if (text.length - from < LONG || !isDue) return begun;
  const isOwnLine = begun || from === 0 || text.slice(0, from).endsWith('\n\n');
  const line = text.slice(from, -OPEN_END);
  const end = isOwnLine && [...line.matchAll(SENTENCE_ENDS)].at(-1);
  if (!end) return begun;
  const settled = line.slice(0, end.index + 1);
  const runs = readRuns(settled);
  if (!runs || hasOpenMark(runs)) return begun;
  const children = join(begun?.children ?? [], runs);
  return {length: from + settled.length, children: keepUnchanged(drawn.children, children)};
}

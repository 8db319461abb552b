import {beginParagraph, continueParagraph, type BegunParagraph} from './beginParagraph';
import {closeOpenTable} from './closeOpenTable';
import {dropOpenEnd} from './dropOpenEnd';
import {findOpenPart} from './findOpenPart';
import {keepUnchanged} from './keepUnchanged';
import {parseMarkdown, toBlocks, type OuterBlock} from './parseMarkdown';
import {readWords} from './readWords';
import type {BlockNode} from '../tree';

interface FinishedPart {
  blocks: BlockNode[];
  /** Length of the text that the blocks were read from. */
  length: number;
  /** The last block is a list or a table that goes on in the open part. */
  goesOn: boolean;
  /** The two lines that make what follows rows of that table. */
  tableHead: string;
}

/** The root of the tree, with what is needed to read on. */
export interface ReadMarkdown {
  text: string;
  isGrowing: boolean;
  children: BlockNode[];
  finished: FinishedPart;
  begun?: BegunParagraph | undefined;
}

const NOTHING: FinishedPart = {blocks: [], length: 0, goesOn: false, tableHead: ''};

/** Puts blocks behind the finished ones; the first may be the rest of a list or table that they end with. */
function append(finished: FinishedPart, blocks: readonly BlockNode[]): BlockNode[] {
  const last = finished.blocks.at(-1);
  const [first, ...others] = blocks;
  if (finished.goesOn && last && first) {
    const before = finished.blocks.slice(0, -1);
    if (last.type === 'list' && first.type === 'list') {
      return [...before, {...last, children: [...last.children, ...first.children]}, ...others];
    }
    if (last.type === 'table' && first.type === 'table') {
      return [...before, {...last, children: [...last.children, ...first.children.slice(1)]}, ...others];
    }
  }
  return finished.blocks.concat(blocks);
}

/** Moves what can no longer change from the open part to the finished one. */
function finish(finished: FinishedPart, source: string, blocks: readonly OuterBlock[]): FinishedPart {
  const part = findOpenPart(source, blocks);
  const length = part ? part.offset - finished.tableHead.length : 0;
  if (!part || length <= 0) return finished;

  const done = toBlocks(blocks.slice(0, part.block));
  let tableHead = '';
  if (part.children) {
    const [block] = toBlocks(blocks.slice(part.block, part.block + 1));
    if (block?.type === 'list') done.push({...block, children: block.children.slice(0, part.children)});
    if (block?.type === 'table') {
      done.push({...block, children: block.children.slice(0, part.children)});
      tableHead = source.split('\n').slice(blocks[part.block]!.line).slice(0, 2).join('\n') + '\n';
    }
  }
  return {
    blocks: append(finished, done),
    length: finished.length + length,
    goesOn: part.children > 0,
    tableHead,
  };
}

/** From a place on, puts the old blocks into a new list where they are equal. */
function keepFrom(place: number, old: readonly BlockNode[], blocks: BlockNode[]): BlockNode[] {
  for (let at = place; at < blocks.length; at++) blocks[at] = keepUnchanged(old[at], blocks[at]!);
  return blocks;
}

interface Reading {
  isGrowing: boolean;
  finished: FinishedPart;
  /** A new line can finish blocks; anything else only changes the last one. */
  hasNewLine: boolean;
  /** Blocks of the last result, to be kept where they are equal. */
  drawn: readonly BlockNode[];
}

/**
 * A copy of a text's end. An engine's slice keeps the whole text alive, and so would the words that are cut from
 * it: every block would hold the answer as it stood at its time, 10 MB for 60,000 characters.
 */
const endOf = (text: string, from: number) => ` ${text.slice(from)}`.slice(1);

function read(text: string, {isGrowing, finished, hasNewLine, drawn}: Reading): ReadMarkdown {
  const openText = endOf(text, finished.length);
  const source = finished.tableHead + (isGrowing ? dropOpenEnd(openText) : openText);
  let open = parseMarkdown(source, isGrowing);
  // Where to read on from is noted for growing texts only.
  const isRead = hasNewLine && (isGrowing || drawn.length > 0);
  const longer = isRead ? finish(finished, source, open) : finished;
  const withTable = isGrowing ? closeOpenTable(source, open) : source;
  if (withTable !== source) open = parseMarkdown(withTable, isGrowing);

  // All finished blocks but the last, which may go on, are the drawn ones already.
  const settled = Math.max(finished.blocks.length - 1, 0);
  const children = keepFrom(settled, drawn, append(finished, toBlocks(open)));
  return {
    text,
    isGrowing,
    children,
    finished: longer === finished ? longer : {...longer, blocks: keepFrom(settled, children, longer.blocks)},
  };
}

/** Reads on in a long paragraph, of which each piece would otherwise have all parsed again. */
function readOn(text: string, previous: ReadMarkdown, begun: BegunParagraph): ReadMarkdown | undefined {
  const paragraph = continueParagraph(begun, dropOpenEnd(endOf(text, begun.length)));
  if (!paragraph) return undefined;
  const children = [...previous.children.slice(0, -1), keepUnchanged(previous.children.at(-1), paragraph)];
  return {
    ...previous,
    text,
    children,
    begun: beginParagraph(text, children.at(-1), previous.text.length, begun),
  };
}

function readFurther(text: string, previous: ReadMarkdown | undefined, isGrowing: boolean): ReadMarkdown {
  if (text === previous?.text && isGrowing === previous.isGrowing) return previous;
  const words = previous || isGrowing ? undefined : readWords(text);
  if (words) return {text, isGrowing, children: words, finished: NOTHING};
  const drawn = previous?.children ?? [];
  const isLonger = previous !== undefined && text.slice(0, previous.text.length) === previous.text;
  const finished = isLonger ? previous.finished : NOTHING;
  const hasNewLine = !isLonger || text.includes('\n', previous.text.length);
  if (isGrowing && !hasNewLine && previous?.begun) {
    const longer = readOn(text, previous, previous.begun);
    if (longer) return longer;
  }
  const result = read(text, {isGrowing, finished, hasNewLine, drawn});
  if (isGrowing) result.begun = beginParagraph(text, result.children.at(-1), previous?.text.length ?? 0);
  return result;
}

/**
 * Reads a markdown text. With the result for a shorter text that this one begins with, only the part that
 * may have changed is parsed, and blocks that did not change stay the same objects.
 * Marks that the end leaves open are closed while the text grows; in a finished one they are part of the text.
 * A text that the parser fails on is still there to be read and copied, as it is written.
 */
export function readMarkdown(text: string, previous?: ReadMarkdown, isGrowing = true): ReadMarkdown {
  try {
    return readFurther(text, previous, isGrowing);
  } catch (error) {
    console.error('Failed to read markdown', error);
    const children: BlockNode[] = [{type: 'paragraph', children: [{type: 'text', value: text}]}];
    return {text, isGrowing, children, finished: NOTHING};
  }
}

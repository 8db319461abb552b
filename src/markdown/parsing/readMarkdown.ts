import {closeOpenTable} from './closeOpenTable';
import {dropOpenEnd} from './dropOpenEnd';
import {findOpenBlock} from './findOpenBlock';
import {keepUnchanged} from './keepUnchanged';
import {parseMarkdown, toBlocks} from './parseMarkdown';
import type {BlockNode} from '../tree';

/** The root of the tree, with what is needed to read on. */
export interface ReadMarkdown {
  text: string;
  isGrowing: boolean;
  children: BlockNode[];
  /** So many blocks, read from so much of the text, stay as they are whatever is added to it. */
  finished: {blocks: number; length: number};
}

const NOTHING = {blocks: 0, length: 0};

/**
 * A copy of a text's end. An engine's slice keeps the whole text alive, and so would the words that are cut from
 * it: every block would hold the answer as it stood at its time, 10 MB for 60,000 characters.
 */
const endOf = (text: string, from: number) => ` ${text.slice(from)}`.slice(1);

function readFurther(text: string, previous: ReadMarkdown | undefined, isGrowing: boolean): ReadMarkdown {
  if (text === previous?.text && isGrowing === previous.isGrowing) return previous;
  const drawn = previous?.children ?? [];
  const finished = text.slice(0, previous?.text.length) === previous?.text ? previous.finished : NOTHING;
  const openText = endOf(text, finished.length);
  const source = isGrowing ? dropOpenEnd(openText) : openText;
  let open = parseMarkdown(source, isGrowing);
  const {index, offset} = findOpenBlock(source, open);
  const withTable = isGrowing ? closeOpenTable(source, open) : source;
  if (withTable !== source) open = parseMarkdown(withTable, isGrowing);
  const blocks = toBlocks(open).map((block, at) => keepUnchanged(drawn[finished.blocks + at], block));
  const children = [...drawn.slice(0, finished.blocks), ...blocks];
  const openCount = toBlocks(open.slice(index)).length;
  return {
    text,
    isGrowing,
    children,
    finished: {blocks: children.length - openCount, length: finished.length + offset},
  };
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

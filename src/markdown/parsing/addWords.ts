import type {BlockNode, MarkdownNode} from '../tree';

/** Nothing of this can begin, end or change what is marked in a text, nor be part of an address behind a blank. */
const WORDS = /^(?:[\dA-Za-z\u3400-\u9fff，。、；：！？]| (?! |$))+$/;
/** Such a character keeps what stands before it apart from what follows. */
const APART = /[\u3400-\u9fff，。、；：！？ ]/;
/** A picture, an address or a tag, which are hidden until they are complete. */
const BEGUN = /\[[^\]]*$|\]\([^)]*$|<[^>]*$/;
/** So many characters at a text's end tell whether more words change how it is read. */
const BESIDE = 12;

/** A finished text that is words alone. Many short answers are, and whoever scrolls a chat meets them by the hundred. */
export function readWords(text: string): BlockNode[] | undefined {
  return WORDS.test(text) ? [{type: 'paragraph', children: [{type: 'text', value: text.trim()}]}] : undefined;
}

/**
 * Most pieces of an answer only go on with its last sentence. Then the result is the text's end, and whoever shows
 * these very characters last can put the words behind them instead of reading the text again.
 */
export function endBeforeWords(text: string, words: string): string | undefined {
  if (!WORDS.test(words)) return undefined;
  const end = text.slice(-BESIDE);
  if (end.length < BESIDE || !WORDS.test(end) || !APART.test(end)) return undefined;
  const block = text.slice(text.lastIndexOf('\n\n') + 1);
  // The columns of a table are as wide as its texts.
  return block.includes('|') || BEGUN.test(block) ? undefined : end;
}

/** Replaces the last node of a list, unless nothing can be put behind it. */
function growLast<Node extends MarkdownNode>(nodes: readonly Node[], end: string, words: string) {
  const last = nodes.at(-1);
  const grown = last && grow(last, end, words);
  return grown && [...nodes.slice(0, -1), grown as Node];
}

function grow(node: MarkdownNode, end: string, words: string): MarkdownNode | undefined {
  if ('value' in node) return node.value.endsWith(end) ? {...node, value: node.value + words} : undefined;
  if (!('children' in node)) return undefined;
  const children = growLast<MarkdownNode>(node.children, end, words);
  return children && ({...node, children} as MarkdownNode);
}

/** The blocks of a text with plain words behind it; nothing where these may be more than that. */
export function addWords(blocks: readonly BlockNode[], text: string, words: string): BlockNode[] | undefined {
  const end = endBeforeWords(text, words);
  return end === undefined ? undefined : growLast(blocks, end, words);
}

import type {BlockNode} from '../tree';

/** Nothing of this can begin, end or change what is marked in a text, nor be part of an address behind a blank. */
const WORDS = /^(?:[\dA-Za-z\u3400-\u9fff，。、；：！？]| (?! |$))+$/;

/** A finished text that is words alone. Many short answers are, and whoever scrolls a chat meets them by the hundred. */
export function readWords(text: string): BlockNode[] | undefined {
  return WORDS.test(text) ? [{type: 'paragraph', children: [{type: 'text', value: text.trim()}]}] : undefined;
}

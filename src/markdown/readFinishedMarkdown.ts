import {normalizeMarkdownContent} from './normalizeMarkdownContent';
import {readMarkdown} from './parsing/readMarkdown';
import type {BlockNode} from './tree';

/** The blocks of a text that is complete, as the markdown view draws them. */
export const readFinishedMarkdown = (text: string): BlockNode[] =>
  readMarkdown(normalizeMarkdownContent(text), undefined, false).children;

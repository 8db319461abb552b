import {createContext, type ReactNode} from 'react';
import type {MarkdownStyles, MarkdownTheme} from './theme';

/** Draws the kinds of nodes that the view around the renderer decides on. */
export interface MarkdownNodeComponents {
  codeBlock: (props: {value: string; language?: string; theme: MarkdownTheme}) => ReactNode;
  image: (props: {url: string; alt?: string}) => ReactNode;
}

/** What all blocks of a text are drawn with. Blocks are drawn again when it is another object. */
export interface MarkdownLook {
  theme: MarkdownTheme;
  styles: MarkdownStyles;
  fontSize: number;
  components: MarkdownNodeComponents;
  onLinkPress: (url: string) => void;
}

/** Apart from the look: when an answer is complete, its diagrams are drawn and nothing else is. */
export const DiagramSettings = createContext({isDeferred: false, isVerySmallScreen: false});

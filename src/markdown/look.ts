import {createContext, type ReactNode} from 'react';
import type {MarkdownStyles, MarkdownTheme} from './theme';
import type {MarkdownNode} from './tree';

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
  /** For `drawOnce`. */
  drawn: WeakMap<MarkdownNode, {element: ReactNode; variant: unknown}>;
}

/**
 * Draws a node only when it is another object than before, or another variant of it. React passes by an element that
 * it already knows, so that needs no component.
 */
export function drawOnce(
  node: MarkdownNode,
  {drawn}: MarkdownLook,
  draw: () => ReactNode,
  variant?: unknown,
): ReactNode {
  let known = drawn.get(node);
  if (!known || known.variant !== variant) drawn.set(node, (known = {element: draw(), variant}));
  return known.element;
}

/** Apart from the look: when an answer is complete, its diagrams are drawn and nothing else is. */
export const DiagramSettings = createContext({isDeferred: false, isVerySmallScreen: false});

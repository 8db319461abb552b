import type {ReactNode} from 'react';
import {plainSpan} from '@/device/views/Plain';
import type {MarkdownLook} from './look';
import type {InlineNode} from './tree';

function renderNode(node: InlineNode, look: MarkdownLook): ReactNode {
  const {styles, onLinkPress} = look;
  switch (node.type) {
    case 'text':
      return node.value;
    case 'inlineCode':
      return plainSpan({style: styles.inlineCode}, node.value);
    case 'link':
      return plainSpan(
        {style: styles.link, onPress: () => onLinkPress(node.url)},
        ...renderInlineChildren(node.children, look),
      );
    default:
      return plainSpan({style: styles[node.type]}, ...renderInlineChildren(node.children, look));
  }
}

/**
 * The runs of a text block, to stand inside one `plainText`: plain runs as bare texts and the others taking size and
 * colour from it, which keeps a sentence one flowing text and costs the least to draw.
 */
export const renderInlineChildren = (nodes: readonly InlineNode[], look: MarkdownLook): ReactNode[] =>
  nodes.map(node => renderNode(node, look));

import type {ReactNode} from 'react';
import {PlainSpan} from '@/device/views/Plain';
import type {MarkdownLook} from './look';
import type {InlineNode} from './tree';

function renderNode(node: InlineNode, key: number, look: MarkdownLook): ReactNode {
  const {styles, onLinkPress} = look;
  switch (node.type) {
    case 'text':
      return node.value;
    case 'inlineCode':
      return (
        <PlainSpan key={key} style={styles.inlineCode}>
          {node.value}
        </PlainSpan>
      );
    case 'link':
      return (
        <PlainSpan key={key} style={styles.link} onPress={() => onLinkPress(node.url)}>
          {renderInlineChildren(node.children, look)}
        </PlainSpan>
      );
    default:
      return (
        <PlainSpan key={key} style={styles[node.type]}>
          {renderInlineChildren(node.children, look)}
        </PlainSpan>
      );
  }
}

/**
 * The runs of a text block, to stand inside one `PlainText`: plain runs as bare texts and the others taking size and
 * colour from it, which keeps a sentence one flowing text and costs the least to draw.
 */
export const renderInlineChildren = (nodes: readonly InlineNode[], look: MarkdownLook): ReactNode[] =>
  nodes.map((node, index) => renderNode(node, index, look));

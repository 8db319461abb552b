import type {ReactNode} from 'react';
import {Text} from 'react-native';
import type {MarkdownLook} from './look';
import type {InlineNode} from './tree';

function renderNode(node: InlineNode, key: number, look: MarkdownLook): ReactNode {
  const {styles, onLinkPress} = look;
  switch (node.type) {
    case 'text':
      return node.value;
    case 'inlineCode':
      return (
        <Text key={key} style={styles.inlineCode}>
          {node.value}
        </Text>
      );
    case 'link':
      return (
        <Text key={key} role="link" style={styles.link} onPress={() => onLinkPress(node.url)}>
          {renderInline(node.children, look)}
        </Text>
      );
    default:
      return (
        <Text key={key} style={styles[node.type]}>
          {renderInline(node.children, look)}
        </Text>
      );
  }
}

/**
 * The runs of a text block, to stand inside one `Text`: plain runs as bare texts and the others taking size and
 * colour from it, which keeps a sentence one flowing text and costs the least to draw.
 */
export const renderInline = (nodes: readonly InlineNode[], look: MarkdownLook): ReactNode[] =>
  nodes.map((node, index) => renderNode(node, index, look));

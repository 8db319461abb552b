import {memo, useRef, type Ref} from 'react';
import type {HostInstance} from 'react-native';
import {useRestOutOfSight} from '@/device/repairs/restOutOfSight';
import {PlainText, PlainView} from '@/device/views/Plain';
import type {MarkdownLook} from './look';
import {NativeLikeTableBlock} from './table/NativeLikeTableBlock';
import {renderInlineChildren} from './renderInlineChildren';
import {numbersOf, type BlockNode, type ListItemNode, type ListNode} from './tree';
import {useDrawnBlocks} from './useDrawnBlocks';

/**
 * Long texts are drawn in pages. A change at the end then looks at the last page's blocks only, and so does the
 * layout, which would otherwise go through every block before.
 */
const BLOCKS_PER_PAGE = 16;

interface BlocksProps {
  blocks: readonly BlockNode[];
  look: MarkdownLook;
}

interface PageProps extends BlocksProps {
  /** Another page follows. */
  isFull: boolean;
  /** And another one behind that. */
  isFar: boolean;
}

const Page = memo(
  function Page({isFull, isFar, ...blocks}: PageProps) {
    const box = useRef<HostInstance>(null);
    useRestOutOfSight(box, isFull, isFar);
    return (
      <PlainView ref={box}>
        <Blocks {...blocks} />
      </PlainView>
    );
  },
  (old, next) =>
    old.look === next.look &&
    old.isFull === next.isFull &&
    old.isFar === next.isFar &&
    old.blocks.length === next.blocks.length &&
    old.blocks.every((block, index) => block === next.blocks[index]),
);

const Blocks = ({blocks, look}: BlocksProps) =>
  blocks.map((block, index) => <Block key={index} block={block} look={look} />);

const Block = memo(function Block({block, look}: {block: BlockNode; look: MarkdownLook}) {
  const {styles, theme, components} = look;
  switch (block.type) {
    case 'paragraph':
      return <PlainText style={styles.paragraph}>{renderInlineChildren(block.children, look)}</PlainText>;
    case 'heading': {
      const depth = Math.min(6, Math.max(1, block.depth)) as 1 | 2 | 3 | 4 | 5 | 6;
      return (
        <PlainText level={depth} style={styles[`heading${depth}`]}>
          {renderInlineChildren(block.children, look)}
        </PlainText>
      );
    }
    case 'code':
      return components.codeBlock({value: block.value, language: block.lang ?? undefined, theme});
    case 'blockquote':
      return (
        <PlainView style={styles.blockquote}>
          <PlainView style={styles.quoted}>
            <Blocks blocks={block.children} look={look} />
          </PlainView>
        </PlainView>
      );
    case 'list':
      return <List list={block} look={look} />;
    case 'thematicBreak':
      return <PlainView style={styles.thematicBreak} />;
    case 'image':
      return components.image({url: block.url, alt: block.alt ?? undefined});
    case 'table':
      return <NativeLikeTableBlock rows={block.children} alignments={block.align} look={look} />;
  }
});

function List({list, look}: {list: ListNode; look: MarkdownLook}) {
  const numbers = numbersOf(list);
  return (
    <PlainView>
      {list.children.map((item, index) => (
        <Item key={index} item={item} number={numbers[index]!} look={look} />
      ))}
    </PlainView>
  );
}

interface ItemProps {
  item: ListItemNode;
  /** Null in a list without numbers. */
  number: number | null;
  look: MarkdownLook;
}

const Item = memo(function Item({item, number, look}: ItemProps) {
  const {styles} = look;
  const only = item.children.length === 1 ? item.children[0] : undefined;
  return (
    <PlainView style={styles.item}>
      <PlainText style={number === null ? styles.bullet : styles.number}>
        {number === null ? '•' : `${number}.`}
      </PlainText>
      {only?.type === 'paragraph' ? (
        <PlainText style={styles.itemParagraph}>{renderInlineChildren(only.children, look)}</PlainText>
      ) : (
        <PlainView style={styles.itemContent}>
          <Blocks blocks={item.children} look={look} />
        </PlainView>
      )}
    </PlainView>
  );
});

export interface MarkdownRendererViewProps {
  ast: {children: readonly BlockNode[]};
  look: MarkdownLook;
  ref?: Ref<HostInstance>;
}

/** Draws a markdown tree. A block is drawn again only when it is another object than before. */
export function MarkdownRendererView({ast, look, ref}: MarkdownRendererViewProps) {
  const children = useDrawnBlocks(ast.children);
  const pages = [];
  for (let from = 0; from < children.length; from += BLOCKS_PER_PAGE) {
    const end = from + BLOCKS_PER_PAGE;
    pages.push(
      <Page
        key={from}
        blocks={children.slice(from, end)}
        isFull={end < children.length}
        isFar={end + BLOCKS_PER_PAGE < children.length}
        look={look}
      />,
    );
  }
  return (
    <PlainView ref={ref} style={look.styles.root}>
      {pages}
    </PlainView>
  );
}

import {memo, useRef, type ReactNode} from 'react';
import type {HostInstance} from 'react-native';
import {useRestOutOfSight} from '@/device/repairs/restOutOfSight';
import {plainText, plainView} from '@/device/views/Plain';
import {drawOnce, type MarkdownLook} from './look';
import {NativeLikeTableBlock} from './table/NativeLikeTableBlock';
import {renderInlineChildren} from './renderInlineChildren';
import {numbersOf, type BlockNode, type ListItemNode} from './tree';
import {useDrawnBlocks} from './useDrawnBlocks';

/**
 * Long texts are drawn in pages. A change at the end then looks at the last page's blocks only, and so does the
 * layout, which would otherwise go through every block before.
 */
const BLOCKS_PER_PAGE = 16;

interface PageProps {
  blocks: readonly BlockNode[];
  look: MarkdownLook;
  /** Another page follows. */
  isFull: boolean;
  /** And another one behind that. */
  isFar: boolean;
}

const Page = memo(
  function Page({blocks, look, isFull, isFar}: PageProps) {
    const box = useRef<HostInstance>(null);
    useRestOutOfSight(box, isFull, isFar);
    // oxlint-disable-next-line react/refs -- it is only handed on
    return plainView({ref: box}, ...drawBlocks(blocks, look));
  },
  (old, next) =>
    old.look === next.look &&
    old.isFull === next.isFull &&
    old.isFar === next.isFar &&
    old.blocks.length === next.blocks.length &&
    old.blocks.every((block, index) => block === next.blocks[index]),
);

const drawBlocks = (blocks: readonly BlockNode[], look: MarkdownLook): ReactNode[] =>
  blocks.map(block => drawOnce(block, look, () => drawBlock(block, look)));

function drawBlock(block: BlockNode, look: MarkdownLook): ReactNode {
  const {styles, theme, components} = look;
  switch (block.type) {
    case 'paragraph':
      return plainText({style: styles.paragraph}, ...renderInlineChildren(block.children, look));
    case 'heading': {
      const level = Math.min(6, Math.max(1, block.depth)) as 1 | 2 | 3 | 4 | 5 | 6;
      const style = styles[`heading${level}`];
      return plainText({level, style}, ...renderInlineChildren(block.children, look));
    }
    case 'code':
      return components.codeBlock({value: block.value, language: block.lang ?? undefined, theme});
    case 'blockquote':
      return plainView(
        {style: styles.blockquote},
        plainView({style: styles.quoted}, ...drawBlocks(block.children, look)),
      );
    case 'list': {
      const numbers = numbersOf(block);
      const items = block.children.map((item, index) => {
        const number = numbers[index]!;
        return drawOnce(item, look, () => drawItem(item, number, look), number);
      });
      return plainView({role: 'list'}, ...items);
    }
    case 'thematicBreak':
      return plainView({style: styles.thematicBreak});
    case 'image':
      return components.image({url: block.url, alt: block.alt ?? undefined});
    case 'table':
      return <NativeLikeTableBlock rows={block.children} alignments={block.align} look={look} />;
  }
}

/** `number` is null in a list without numbers. */
function drawItem({children}: ListItemNode, number: number | null, look: MarkdownLook): ReactNode {
  const {styles} = look;
  const only = children.length === 1 ? children[0] : undefined;
  return plainView(
    {role: 'listitem', style: styles.item},
    number === null
      ? plainText({style: styles.bullet}, '•')
      : plainText({style: styles.number}, `${number}.`),
    only?.type === 'paragraph'
      ? plainText({style: styles.itemParagraph}, ...renderInlineChildren(only.children, look))
      : plainView({style: styles.itemContent}, ...drawBlocks(children, look)),
  );
}

export interface MarkdownRendererViewProps {
  ast: {children: readonly BlockNode[]};
  look: MarkdownLook;
}

/** Draws a markdown tree. A block is drawn again only when it is another object than before. */
export function MarkdownRendererView({ast, look}: MarkdownRendererViewProps) {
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
  return plainView({style: look.styles.root}, pages);
}

import type {Nodes, Root, RootContent} from 'mdast';
import {fromMarkdown, type Extension as TreeExtension} from 'mdast-util-from-markdown';
import {gfmFootnoteFromMarkdown} from 'mdast-util-gfm-footnote';
import {gfmStrikethroughFromMarkdown} from 'mdast-util-gfm-strikethrough';
import {gfmTableFromMarkdown} from 'mdast-util-gfm-table';
import {gfmTaskListItemFromMarkdown} from 'mdast-util-gfm-task-list-item';
import {mathFromMarkdown} from 'mdast-util-math';
import {cjkFriendlyExtension} from 'micromark-extension-cjk-friendly';
import {gfmFootnote} from 'micromark-extension-gfm-footnote';
import {gfmStrikethrough} from 'micromark-extension-gfm-strikethrough';
import {gfmTable} from 'micromark-extension-gfm-table';
import {gfmTaskListItem} from 'micromark-extension-gfm-task-list-item';
import {math} from 'micromark-extension-math';
import {combineExtensions} from 'micromark-util-combine-extensions';
import {bareAddress, bareAddressFromMarkdown} from './bareAddress';
import {inlineMath} from './inlineMath';
import type {BlockNode, InlineNode, ListItemNode, TableRowNode} from './tree';

const syntax = combineExtensions([
  gfmTable(),
  // "20~25元，100~200件" are ranges, not struck out.
  gfmStrikethrough({singleTilde: false}),
  gfmTaskListItem(),
  gfmFootnote(),
  math({singleDollarTextMath: false}),
  cjkFriendlyExtension(),
  inlineMath,
  bareAddress,
]);

const tree: TreeExtension[] = [
  gfmTableFromMarkdown(),
  gfmStrikethroughFromMarkdown(),
  gfmTaskListItemFromMarkdown(),
  gfmFootnoteFromMarkdown(),
  mathFromMarkdown(),
  bareAddressFromMarkdown,
];

/** The parser's own tree, with the place of every node in the text. */
export const parseMarkdown = (text: string): Root =>
  fromMarkdown(text, {extensions: [syntax], mdastExtensions: tree});

/** What the closing of open marks puts as the address of an image that is still being written. */
const UNFINISHED_IMAGE = 'streamdown:incomplete-image';

function addText(target: InlineNode[], value: string) {
  const last = target.at(-1);
  if (last?.type === 'text') last.value += value;
  else if (value) target.push({type: 'text', value});
}

function toInline(nodes: readonly Nodes[], target: InlineNode[] = []): InlineNode[] {
  for (const node of nodes) {
    switch (node.type) {
      case 'text':
      case 'inlineMath':
        addText(target, node.value);
        break;
      case 'break':
        addText(target, '\n');
        break;
      case 'inlineCode':
        target.push({type: 'inlineCode', value: node.value});
        break;
      case 'strong':
      case 'emphasis':
      case 'delete':
        target.push({type: node.type, children: toInline(node.children)});
        break;
      case 'link':
        target.push({type: 'link', url: node.url, children: toInline(node.children)});
        break;
    }
  }
  return target;
}

const endsLine = (node: Nodes | undefined) =>
  !node || node.type === 'break' || (node.type === 'text' && /\n[ \t]*$/.test(node.value));
const startsLine = (node: Nodes | undefined) =>
  !node || node.type === 'break' || (node.type === 'text' && /^[ \t]*\n/.test(node.value));
const isBlankText = (node: Nodes | undefined) => node?.type === 'text' && /^[ \t]+$/.test(node.value);

/** The parser keeps every image inside a paragraph; one that has its line to itself is a block of its own. */
function toParagraphs(nodes: readonly Nodes[]): BlockNode[] {
  const blocks: BlockNode[] = [];
  let from = 0;
  const closeText = (to: number) => {
    const children = toInline(nodes.slice(from, to));
    const first = children[0];
    const last = children.at(-1);
    if (first?.type === 'text') first.value = first.value.replace(/^\s+/, '');
    if (last?.type === 'text') last.value = last.value.replace(/\s+$/, '');
    if (children.some(child => child.type !== 'text' || child.value))
      blocks.push({type: 'paragraph', children});
  };
  for (let index = 0; index < nodes.length; index++) {
    if (nodes[index]!.type !== 'image' || !(index === from || endsLine(nodes[index - 1]))) continue;
    let end = index + 1;
    while (nodes[end]?.type === 'image' || isBlankText(nodes[end])) end++;
    if (!startsLine(nodes[end])) continue;
    closeText(index);
    for (const node of nodes.slice(index, end)) {
      if (node.type === 'image' && node.url !== UNFINISHED_IMAGE) {
        blocks.push({type: 'image', url: node.url, alt: node.alt || null});
      }
    }
    from = end;
    index = end - 1;
  }
  closeText(nodes.length);
  return blocks;
}

/** Keeps of the parser's blocks what is drawn. */
export function toBlocks(nodes: readonly RootContent[]): BlockNode[] {
  return nodes.flatMap((node): BlockNode[] => {
    switch (node.type) {
      case 'paragraph':
        return toParagraphs(node.children);
      case 'heading':
        return [{type: 'heading', depth: node.depth, children: toInline(node.children)}];
      case 'code':
        return [{type: 'code', value: node.value, lang: node.lang || null}];
      case 'blockquote':
        return [{type: 'blockquote', children: toBlocks(node.children)}];
      case 'thematicBreak':
        return [{type: 'thematicBreak'}];
      case 'list':
        return [
          {
            type: 'list',
            ordered: Boolean(node.ordered),
            start: node.start ?? null,
            children: node.children.map((item): ListItemNode => ({
              type: 'listItem',
              children: toBlocks(item.children),
            })),
          },
        ];
      case 'table':
        return [
          {
            type: 'table',
            align: node.align ?? [],
            children: node.children.map((row): TableRowNode => ({
              type: 'tableRow',
              children: row.children.map(cell => ({type: 'tableCell', children: toInline(cell.children)})),
            })),
          },
        ];
      default:
        return [];
    }
  });
}

import {diagramWords} from './diagram/diagramWords';
import {isDiagram} from './diagram/isDiagram';
import {readFinishedMarkdown} from './readFinishedMarkdown';
import {numbersOf, type BlockNode, type InlineNode, type ListNode} from './tree';

/** "Eva (eva@acme.de)". The keys of files and the addresses of numbered sources say nothing to a reader. */
function withAddress(words: string, url: string): string {
  const address = url.replace(/^(?:mailto|tel):/i, '');
  const isKnown = !/^(?:https?:\/\/|www\.)/i.test(address) && address === url;
  const bare = (text: string) => text.replace(/^https?:\/\/|\/$/g, '');
  if (isKnown || /^\[\d+\]$/.test(words) || bare(words) === bare(address)) return words;
  return words ? `${words} (${address})` : address;
}

function textOfRuns(nodes: readonly InlineNode[]): string {
  let text = '';
  let wasDeleted = false;
  for (const node of nodes) {
    let part: string;
    if (node.type === 'link') part = withAddress(textOfRuns(node.children), node.url);
    else part = 'children' in node ? textOfRuns(node.children) : node.value;
    // Without the line through it, an old price would run into the new one.
    const isDeleted = node.type === 'delete';
    if ((wasDeleted || isDeleted) && /\d$/.test(text) && /^\d/.test(part)) text += ' ';
    text += part;
    wasDeleted = isDeleted;
  }
  return text;
}

function textOfList(list: ListNode): string {
  const numbers = numbersOf(list);
  return list.children
    .map(({children}, index) => {
      const mark = numbers[index] === null ? '•' : `${numbers[index]}.`;
      return `${mark} ${plainTextOf(children).replaceAll('\n', '\n  ')}`;
    })
    .join('\n');
}

function textOfBlock(block: BlockNode): string {
  switch (block.type) {
    case 'paragraph':
    case 'heading':
      return textOfRuns(block.children);
    case 'code':
      return isDiagram(block.lang) ? diagramWords(block.value).join('\n') : block.value;
    case 'blockquote':
      return plainTextOf(block.children);
    case 'list':
      return textOfList(block);
    case 'table':
      return block.children
        .map(row => row.children.map(cell => textOfRuns(cell.children)).join(' | '))
        .join('\n');
    case 'image':
      return block.alt ?? '';
    case 'thematicBreak':
      return '';
  }
}

/** The words of markdown blocks with their addresses, lists and lines. */
export function plainTextOf(blocks: readonly BlockNode[]): string {
  let text = '';
  blocks.forEach((block, index) => {
    const part = textOfBlock(block);
    if (!part) return;
    // A list belongs to the line that announces it.
    const isAnnounced = block.type === 'list' && blocks[index - 1]?.type === 'paragraph';
    if (text) text += isAnnounced ? '\n' : '\n\n';
    text += part;
  });
  return text;
}

/** What a markdown text says, as it is shown, without its marks. */
export const markdownToPlainText = (text: string): string => plainTextOf(readFinishedMarkdown(text));

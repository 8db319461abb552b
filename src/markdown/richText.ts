import {escapeHtml} from '@/core/escapeHtml';
import {diagramWords} from './diagram/diagramWords';
import {isDiagram} from './diagram/isDiagram';
import {numbersOf, type BlockNode, type InlineNode} from './tree';

const TAGS = {strong: 'strong', emphasis: 'em', delete: 'del'} as const;

const write = (text: string) => escapeHtml(text).replaceAll('\n', '<br>');
const element = (tag: string, content: string, attributes = '') => `<${tag}${attributes}>${content}</${tag}>`;
const attribute = (name: string, value: string) =>
  ` ${name}="${escapeHtml(value).replaceAll('"', '&quot;')}"`;

/** Keys of files lead nowhere outside the app. */
const LEADS_OUT = /^(?:https?:\/\/|mailto:|tel:)/i;

const runs = (nodes: readonly InlineNode[]): string =>
  nodes
    .map(node => {
      if (node.type === 'text') return write(node.value);
      if (node.type === 'inlineCode') return element('code', write(node.value));
      const content = runs(node.children);
      if (node.type !== 'link') return element(TAGS[node.type], content);
      return LEADS_OUT.test(node.url) ? element('a', content, attribute('href', node.url)) : content;
    })
    .join('');

function writeBlock(block: BlockNode): string {
  switch (block.type) {
    case 'paragraph':
      return element('p', runs(block.children));
    case 'heading':
      return element(`h${block.depth}`, runs(block.children));
    case 'code':
      return isDiagram(block.lang)
        ? element('p', write(diagramWords(block.value).join('\n')))
        : element('pre', escapeHtml(block.value));
    case 'blockquote':
      return element('blockquote', richTextOf(block.children));
    case 'list': {
      const numbers = numbersOf(block);
      const items = block.children.map(({children}, index) => {
        const [only, ...others] = children;
        const content =
          only?.type === 'paragraph' && !others.length ? runs(only.children) : richTextOf(children);
        return element('li', content, numbers[index] === null ? '' : ` value="${numbers[index]}"`);
      });
      return element(numbers[0] === null ? 'ul' : 'ol', items.join(''));
    }
    case 'table': {
      const rows = block.children.map(({children}, index) =>
        element('tr', children.map(cell => element(index ? 'td' : 'th', runs(cell.children))).join('')),
      );
      return element('table', rows.join(''), ' border="1"');
    }
    case 'image':
      return LEADS_OUT.test(block.url)
        ? `<img${attribute('src', block.url)}${attribute('alt', block.alt ?? '')}>`
        : write(block.alt ?? '');
    case 'thematicBreak':
      return '<hr>';
  }
}

/** Markdown blocks for programs that take formatted text: mail, documents, tables. */
export const richTextOf = (blocks: readonly BlockNode[]): string => blocks.map(writeBlock).join('');

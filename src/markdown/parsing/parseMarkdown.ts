import type {Token} from 'markdown-it';
import {splitAtLinks} from '../addresses';
import {parser} from './parser';
import {placeDigits, textOfTag} from './tags';
import type {
  BlockNode,
  ColumnAlignment,
  InlineNode,
  ListItemNode,
  ListNode,
  TableCellNode,
  TableNode,
} from '../tree';

/** The parser's own tokens. */
export const readTokens = (text: string, isGrowing = false): Token[] => parser.parse(text, {isGrowing});

/** The same, block by block. */
export function parseMarkdown(text: string, isGrowing = false): Token[][] {
  const blocks: Token[][] = [];
  const tokens = readTokens(text, isGrowing);
  if (text.includes('\r')) restoreLineEnds(text, tokens);
  for (const token of tokens) {
    if (token.level === 0 && token.nesting >= 0) blocks.push([]);
    blocks.at(-1)!.push(token);
  }
  return blocks;
}

/** The parser knows one line end only, but code is copied as it was written. */
function restoreLineEnds(text: string, tokens: readonly Token[]) {
  const ends = text.match(/\r\n?|\n/g) ?? [];
  for (const token of tokens) {
    if (!token.map || (token.type !== 'fence' && token.type !== 'code_block')) continue;
    let line = token.map[0] + (token.type === 'fence' ? 1 : 0);
    token.content = token.content.replaceAll('\n', () => ends[line++] ?? '');
  }
}

function addText(target: InlineNode[], value: string) {
  const last = target.at(-1);
  if (last?.type === 'text') last.value += value;
  else if (value) target.push({type: 'text', value});
}

function addTextWithLinks(target: InlineNode[], value: string) {
  for (const {text, url} of splitAtLinks(value)) {
    if (url === undefined) addText(target, text);
    else target.push({type: 'link', url, children: [{type: 'text', value: text}]});
  }
}

const MARKS = {strong_open: 'strong', em_open: 'emphasis', s_open: 'delete'} as const;

/** Keeps of a text's runs what is drawn. */
function toInline(tokens: readonly Token[]): InlineNode[] {
  const root: InlineNode[] = [];
  const open = [root];
  let isInLink = false;
  let place: 'sup' | 'sub' | null = null;
  for (const token of tokens) {
    const target = open.at(-1)!;
    switch (token.type) {
      case 'text':
      case 'formula':
        if (place) addText(target, placeDigits(token.content, place));
        else if (isInLink) addText(target, token.content);
        else addTextWithLinks(target, token.content);
        break;
      case 'html_inline':
        place = token.content === '<sup>' ? 'sup' : token.content === '<sub>' ? 'sub' : null;
        addText(target, textOfTag(token.content));
        break;
      case 'softbreak':
      case 'hardbreak':
        addText(target, '\n');
        break;
      case 'code_inline':
        target.push({type: 'inlineCode', value: token.content});
        break;
      case 'strong_open':
      case 'em_open':
      case 's_open': {
        const children: InlineNode[] = [];
        const isBoth = token.markup === '***';
        target.push({
          type: MARKS[token.type],
          children: isBoth ? [{type: 'emphasis', children}] : children,
        });
        open.push(children);
        break;
      }
      case 'link_open': {
        const children: InlineNode[] = [];
        target.push({type: 'link', url: String(token.attrGet('href') ?? ''), children});
        open.push(children);
        isInLink = true;
        break;
      }
      case 'link_close':
        isInLink = false;
        open.pop();
        break;
      case 'strong_close':
      case 'em_close':
      case 's_close':
        open.pop();
        break;
    }
  }
  return root;
}

const isBreak = (token: Token | undefined) =>
  !token || token.type === 'softbreak' || token.type === 'hardbreak';
const isBlank = (token: Token | undefined) => token?.type === 'text' && !token.content.trim();
const isPicture = (token: Token | undefined) => token?.type === 'image';

/** The parser keeps every image inside a paragraph; one that has its line to itself is a block of its own. */
function toParagraphs(tokens: readonly Token[]): BlockNode[] {
  const blocks: BlockNode[] = [];
  let from = 0;
  const closeText = (to: number) => {
    const children = toInline(tokens.slice(from, to));
    const first = children[0];
    const last = children.at(-1);
    if (first?.type === 'text') first.value = first.value.trimStart();
    if (last?.type === 'text') last.value = last.value.trimEnd();
    const runs = children.filter(child => child.type !== 'text' || child.value);
    if (runs.length) blocks.push({type: 'paragraph', children: runs});
  };
  // Marks and links that are open. What stands in them is not taken apart.
  let depth = 0;
  for (let index = 0; index < tokens.length; index++) {
    depth += tokens[index]!.nesting;
    if (depth > 0 || !isPicture(tokens[index]) || !(index === from || isBreak(tokens[index - 1]))) continue;
    let end = index + 1;
    while (isPicture(tokens[end]) || isBlank(tokens[end])) end++;
    if (!isBreak(tokens[end])) continue;
    closeText(index);
    for (const token of tokens.slice(index, end)) {
      if (token.type === 'image') {
        blocks.push({type: 'image', url: String(token.attrGet('src') ?? ''), alt: token.content || null});
      }
    }
    from = end;
    index = end - 1;
  }
  closeText(tokens.length);
  return blocks;
}

const withoutLastBreak = (code: string) => code.replace(/\r?\n$/, '');

/** Reads the tokens one after the other; a block that holds others reads on up to its own end. */
class BlockReader {
  private at = 0;
  constructor(private readonly tokens: readonly Token[]) {}

  private next = () => this.tokens[this.at++];

  /** Reads until the token that ends the block around, or to the end of the text. */
  blocks(end?: string): BlockNode[] {
    const blocks: BlockNode[] = [];
    for (let token = this.next(); token && token.type !== end; token = this.next()) {
      blocks.push(...this.block(token));
    }
    return blocks;
  }

  private block(token: Token): BlockNode[] {
    switch (token.type) {
      case 'inline':
        return toParagraphs(token.children ?? []);
      case 'heading_open':
        return [{type: 'heading', depth: Number(token.tag.slice(1)), children: this.text('heading_close')}];
      case 'fence':
        return [
          {
            type: 'code',
            value: withoutLastBreak(token.content),
            lang: /^\S+/.exec(token.info.trim())?.[0] ?? null,
          },
        ];
      case 'code_block':
        return [{type: 'code', value: withoutLastBreak(token.content), lang: null}];
      case 'hr':
        return [{type: 'thematicBreak'}];
      case 'blockquote_open':
        return [{type: 'blockquote', children: this.blocks('blockquote_close')}];
      case 'bullet_list_open':
      case 'ordered_list_open':
        return [this.list(token)];
      case 'table_open':
        return [this.table()];
      case 'maths':
        return token.content ? [{type: 'paragraph', children: [{type: 'text', value: token.content}]}] : [];
      default:
        return [];
    }
  }

  /** The runs up to the end of the block that holds them. */
  private text(end: string): InlineNode[] {
    const children: InlineNode[] = [];
    for (let token = this.next(); token && token.type !== end; token = this.next()) {
      children.push(...toInline(token.children ?? []));
    }
    return children;
  }

  private list(open: Token): ListNode {
    const ordered = open.type === 'ordered_list_open';
    const items: ListItemNode[] = [];
    const end = open.type.replace('open', 'close');
    for (let token = this.next(); token && token.type !== end; token = this.next()) {
      const children = this.blocks('list_item_close').map(withoutCheckBox);
      items.push({type: 'listItem', number: ordered ? Number(token.info) : null, children});
    }
    return {type: 'list', children: items};
  }

  private table(): TableNode {
    const table: TableNode = {type: 'table', align: [], children: []};
    let cells: TableCellNode[] = [];
    for (let token = this.next(); token && token.type !== 'table_close'; token = this.next()) {
      if (token.type === 'tr_open') {
        cells = [];
        table.children.push({type: 'tableRow', children: cells});
      } else if (token.type === 'th_open' || token.type === 'td_open') {
        if (token.type === 'th_open') {
          const align = /left|center|right/.exec(String(token.attrGet('style') ?? ''))?.[0];
          table.align.push((align as ColumnAlignment | undefined) ?? null);
        }
        cells.push({type: 'tableCell', children: this.text(token.type.replace('open', 'close'))});
      }
    }
    return table;
  }
}

/** "- [x] 报价单": the boxes of task lists are not drawn. */
function withoutCheckBox(block: BlockNode, index: number): BlockNode {
  const first = index === 0 && block.type === 'paragraph' ? block.children[0] : undefined;
  if (first?.type === 'text') first.value = first.value.replace(/^\[[ xX]\]\s+/, '');
  return block;
}

/** Keeps of the parser's blocks what is drawn. */
export const toBlocks = (blocks: readonly Token[][]): BlockNode[] =>
  blocks.flatMap(tokens => new BlockReader(tokens).blocks());

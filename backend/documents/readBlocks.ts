import MarkdownIt, {type Token} from 'markdown-it';
import cjkFriendly from 'markdown-it-cjk-friendly';

export interface Paragraph {
  text: string;
  /** 1 to 6, or 0 for running text. */
  heading: number;
  /** In steps. */
  indent: number;
}

/** Rows of cells; the first row is the heading. */
export type Table = string[][];

export type Block = Paragraph | Table;

const parser = new MarkdownIt().use(cjkFriendly);
/** Settings for a real converter. */
const FRONT_MATTER = /^---\n[\s\S]*?\n---\n/;

const plainText = ({children}: Token): string =>
  (children ?? [])
    .map(({type, content}) => {
      if (type === 'softbreak') return ' ';
      if (type === 'hardbreak') return '\n';
      return type === 'image' ? `［图片：${content}］` : content;
    })
    .join('');

/** A markdown text as what a document is set from: paragraphs and tables, without marks inside their lines. */
export function readBlocks(markdown: string): Block[] {
  const blocks: Block[] = [];
  /** Of each open list the next number; 0 in one with points. */
  const lists: number[] = [];
  let quotes = 0;
  let heading = 0;
  let mark = '';
  let table: Table | undefined;

  for (const token of parser.parse(markdown.replace(FRONT_MATTER, ''), {})) {
    switch (token.type) {
      case 'heading_open':
        heading = Number(token.tag.slice(1));
        break;
      case 'heading_close':
        heading = 0;
        break;
      case 'bullet_list_open':
        lists.push(0);
        break;
      case 'ordered_list_open':
        lists.push(Number(token.attrGet('start') ?? 1));
        break;
      case 'list_item_open': {
        const number = lists.pop() ?? 0;
        mark = number ? `${number}. ` : '• ';
        lists.push(number && number + 1);
        break;
      }
      case 'bullet_list_close':
      case 'ordered_list_close':
        lists.pop();
        break;
      case 'blockquote_open':
        quotes++;
        break;
      case 'blockquote_close':
        quotes--;
        break;
      case 'table_open':
        blocks.push((table = []));
        break;
      case 'table_close':
        table = undefined;
        break;
      case 'tr_open':
        table?.push([]);
        break;
      case 'inline':
        if (table) table.at(-1)?.push(plainText(token));
        else blocks.push({text: mark + plainText(token), heading, indent: lists.length + quotes});
        mark = '';
        break;
      case 'fence':
      case 'code_block':
        blocks.push({text: token.content.trimEnd(), heading: 0, indent: lists.length + quotes + 1});
    }
  }
  return blocks;
}

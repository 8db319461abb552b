/** What the markdown view draws. Everything that it never draws is left out when a text is read. */

export type InlineNode =
  | {type: 'text'; value: string}
  | {type: 'inlineCode'; value: string}
  | {type: 'strong' | 'emphasis' | 'delete'; children: InlineNode[]}
  | {type: 'link'; url: string; children: InlineNode[]};

export type ColumnAlignment = 'left' | 'center' | 'right' | null;

export interface TableCellNode {
  type: 'tableCell';
  children: InlineNode[];
}

export interface TableRowNode {
  type: 'tableRow';
  children: TableCellNode[];
}

export interface TableNode {
  type: 'table';
  align: ColumnAlignment[];
  /** The first row is the header. */
  children: TableRowNode[];
}

export interface ListItemNode {
  type: 'listItem';
  /** As it is written; null in a list without numbers. */
  number: number | null;
  children: BlockNode[];
}

export interface ListNode {
  type: 'list';
  children: ListItemNode[];
}

export type BlockNode =
  | {type: 'paragraph'; children: InlineNode[]}
  | {type: 'heading'; depth: number; children: InlineNode[]}
  | {type: 'code'; value: string; lang: string | null}
  | {type: 'blockquote'; children: BlockNode[]}
  | {type: 'thematicBreak'}
  | {type: 'image'; url: string; alt: string | null}
  | ListNode
  | TableNode;

export type MarkdownNode = BlockNode | InlineNode | ListItemNode | TableRowNode | TableCellNode;

/** The numbers of a list's items as they are written, but for "1. 1. 1.", which counts on. */
export function numbersOf({children}: ListNode): (number | null)[] {
  let shown = 0;
  return children.map(({number}, index) => {
    if (number === null) return null;
    shown = number === children[index - 1]?.number ? shown + 1 : number;
    return shown;
  });
}

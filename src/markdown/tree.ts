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
  children: BlockNode[];
}

export interface ListNode {
  type: 'list';
  ordered: boolean;
  start: number | null;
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

import type {MarkdownLook} from '../look';
import type {ColumnAlignment, TableRowNode} from '../tree';

export interface TableGridProps {
  rows: readonly TableRowNode[];
  alignments: readonly ColumnAlignment[];
  look: MarkdownLook;
  /** Of each column's widest text. */
  estimates: readonly number[];
  /** Of each column; none until the table's own width is known. */
  widths: readonly number[];
  /** Of the columns behind the first: how much of them shows, and how wide they are. */
  scrolled: {viewportWidth: number; contentWidth: number};
}

import {StyleSheet, type StyleProp, type TextStyle} from 'react-native';
import {PlainText} from '@/device/views/Plain';
import type {PlainTextProps} from '@/device/views/Plain.types';
import type {MarkdownLook} from '../look';
import {renderInlineChildren} from '../renderInlineChildren';
import type {ColumnAlignment, TableCellNode, TableRowNode} from '../tree';
import {getMarkdownNodeText, isNumericLikeText} from './tableColumns';

const EMPTY_CELL: TableCellNode = {type: 'tableCell', children: []};

/** A short row is filled up: without the empty cell those below would move up into it. */
export const cellOf = (row: TableRowNode, column: number) => row.children[column] ?? EMPTY_CELL;

export interface CellProps {
  cell: TableCellNode;
  rowIndex: number;
  columnIndex: number;
  isLastRow: boolean;
  align: ColumnAlignment;
  look: MarkdownLook;
}

export const ruleBelow = ({rowIndex, isLastRow, look}: CellProps) =>
  !isLastRow && (rowIndex === 0 ? look.styles.headerCell : look.styles.cell);

export const ruleBehind = (columnIndex: number, isLastColumn: boolean, look: MarkdownLook) =>
  !isLastColumn && (columnIndex === 0 ? look.styles.firstColumn : look.styles.column);

type CellTextProps = CellProps & {style?: StyleProp<TextStyle>; ref?: PlainTextProps['ref']};

export function CellText({cell, rowIndex, columnIndex, align, look, style, ref}: CellTextProps) {
  const isHeader = rowIndex === 0;
  const isFirstColumn = columnIndex === 0;
  return (
    <PlainText
      ref={ref}
      style={[
        isFirstColumn ? look.styles.firstCellText : look.styles.cellText,
        isHeader && styles.header,
        align && styles[align],
        isNumericLikeText(getMarkdownNodeText(cell)) && styles.number,
        style,
      ]}
    >
      {/* An empty cell keeps the height of a line. */}
      {cell.children.length ? renderInlineChildren(cell.children, look) : ' '}
    </PlainText>
  );
}

const styles = StyleSheet.create({
  header: {fontWeight: '600'},
  number: {fontVariant: ['tabular-nums'], letterSpacing: -0.35},
  left: {textAlign: 'left'},
  center: {textAlign: 'center'},
  right: {textAlign: 'right'},
});

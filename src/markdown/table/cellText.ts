import {StyleSheet} from 'react-native';
import {plainText} from '@/device/views/Plain';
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

export const roleOf = ({rowIndex}: CellProps) => (rowIndex === 0 ? 'columnheader' : 'cell');

export function drawCellText(
  {cell, rowIndex, columnIndex, align, look}: CellProps,
  {style, ...props}: Pick<PlainTextProps, 'style' | 'role' | 'ref'> = {},
) {
  const text = [
    columnIndex === 0 ? look.styles.firstCellText : look.styles.cellText,
    rowIndex === 0 && styles.header,
    align && styles[align],
    isNumericLikeText(getMarkdownNodeText(cell)) && styles.number,
    style,
  ];
  // An empty cell keeps the height of a line.
  const runs = cell.children.length ? renderInlineChildren(cell.children, look) : [' '];
  return plainText({...props, style: text}, ...runs);
}

const styles = StyleSheet.create({
  header: {fontWeight: '600'},
  number: {fontVariant: ['tabular-nums'], letterSpacing: -0.35},
  left: {textAlign: 'left'},
  center: {textAlign: 'center'},
  right: {textAlign: 'right'},
});

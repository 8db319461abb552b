import {memo, useCallback, useLayoutEffect, useMemo, useRef, useState, type ComponentRef} from 'react';
import {StyleSheet, Text, View, type TextStyle} from 'react-native';
import type {MarkdownLook} from './look';
import {renderInline} from './renderInline';
import {
  calculateTableColumnWidths,
  getMarkdownNodeText,
  getMaxTableColumnWidths,
  isNumericLikeText,
} from './tableColumns';
import {TableScroller} from './TableScroller';
import type {ColumnAlignment, TableCellNode, TableRowNode} from './tree';
import {useRowHeights, type CellText, type KeepCell} from './useRowHeights';

export interface NativeLikeTableBlockProps {
  rows: readonly TableRowNode[];
  alignments: readonly ColumnAlignment[];
  look: MarkdownLook;
}

/** A table whose first column stays in place while the others scroll sideways. */
export function NativeLikeTableBlock({rows, alignments, look}: NativeLikeTableBlockProps) {
  const box = useRef<ComponentRef<typeof View>>(null);
  const [width, setWidth] = useState(0);
  // Known before the first frame; later changes, such as a turned phone, are reported.
  useLayoutEffect(() => setWidth(box.current?.getBoundingClientRect().width ?? 0), []);
  const estimates = useMemo(() => getMaxTableColumnWidths(rows, look.fontSize), [rows, look.fontSize]);
  const widths = useMemo(() => calculateTableColumnWidths(estimates, width), [estimates, width]);
  const {heights, keepCell} = useRowHeights(rows, widths);
  if (!rows.length) return null;

  const column = (index: number) => (
    <NativeLikeTableColumn
      key={index}
      rows={rows}
      columnIndex={index}
      isLastColumn={index === estimates.length - 1}
      alignment={alignments[index] ?? null}
      look={look}
      columnWidth={widths[index]}
      rowHeights={heights}
      keepCell={keepCell}
    />
  );
  return (
    <View ref={box} style={styles.table} onLayout={event => setWidth(event.nativeEvent.layout.width)}>
      {column(0)}
      {estimates.length > 1 && (
        <TableScroller theme={look.theme}>
          {estimates.slice(1).map((_, index) => column(index + 1))}
        </TableScroller>
      )}
    </View>
  );
}

interface ColumnProps {
  rows: readonly TableRowNode[];
  columnIndex: number;
  isLastColumn: boolean;
  alignment: ColumnAlignment;
  look: MarkdownLook;
  /** Absent until the table's width is known. */
  columnWidth: number | undefined;
  rowHeights: readonly number[];
  keepCell: KeepCell;
}

const EMPTY_CELL: TableCellNode = {type: 'tableCell', children: []};

function NativeLikeTableColumn(props: ColumnProps) {
  const {rows, columnIndex, isLastColumn, look, columnWidth} = props;
  const {tableHeavyBorderColor, tableLightBorderColor} = look.theme;
  return (
    <View
      style={[
        {width: columnWidth},
        !isLastColumn && {
          borderRightWidth: 0.5,
          borderRightColor: columnIndex === 0 ? tableHeavyBorderColor : tableLightBorderColor,
        },
      ]}
    >
      {rows.map((row, index) => (
        <NativeLikeTableCell
          key={index}
          // A short row is filled up: without the empty cell those below would move up into it.
          cell={row.children[columnIndex] ?? EMPTY_CELL}
          rowIndex={index}
          columnIndex={columnIndex}
          isLastRow={index === rows.length - 1}
          align={props.alignment}
          look={look}
          height={props.rowHeights[index]}
          keepCell={props.keepCell}
        />
      ))}
    </View>
  );
}

interface CellProps extends Pick<ColumnProps, 'columnIndex' | 'look' | 'keepCell'> {
  cell: TableCellNode;
  rowIndex: number;
  isLastRow: boolean;
  align: ColumnAlignment;
  /** Of the whole row, once known. */
  height: number | undefined;
}

const NativeLikeTableCell = memo(function NativeLikeTableCell(props: CellProps) {
  const {cell, rowIndex, columnIndex, isLastRow, align, look, height, keepCell} = props;
  const isHeader = rowIndex === 0;
  // The text is measured, not the cell: the cell already has the row's height.
  const keep = useCallback(
    (text: CellText | null) => keepCell(columnIndex, rowIndex, text),
    [keepCell, columnIndex, rowIndex],
  );
  const rule = isLastRow ? 0 : isHeader ? 1 : 0.5;
  return (
    <View
      style={{
        minHeight: height && height + rule,
        alignItems: getTableAlignItems(align),
        borderBottomWidth: rule,
        borderBottomColor: look.theme.tableHeavyBorderColor,
      }}
    >
      <Text
        ref={keep}
        style={[
          columnIndex === 0 ? look.styles.firstCell : look.styles.cell,
          isHeader && styles.headerText,
          align && textAlignments[align],
          isNumericLikeText(getMarkdownNodeText(cell)) && styles.number,
        ]}
      >
        {renderInline(cell.children, look)}
      </Text>
    </View>
  );
});

export function getTableAlignItems(alignment: ColumnAlignment) {
  if (alignment === 'center') return 'center';
  return alignment === 'right' ? 'flex-end' : 'flex-start';
}

const styles = StyleSheet.create({
  table: {flexDirection: 'row', marginVertical: 12},
  headerText: {fontWeight: '600'},
  number: {fontVariant: ['tabular-nums'], letterSpacing: -0.35},
});

const textAlignments = StyleSheet.create({
  left: {textAlign: 'left'},
  center: {textAlign: 'center'},
  right: {textAlign: 'right'},
} satisfies Record<string, TextStyle>);

import {memo, useCallback, useLayoutEffect, useMemo, useRef, useState, type ComponentRef} from 'react';
import {StyleSheet, View, type LayoutChangeEvent} from 'react-native';
import {boxOf} from '@/ui/layout/boxOf';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {useIsCaptured} from '@/ui/pictures/useIsCaptured';
import {PlainText, PlainView} from '@/device/views/Plain';
import type {MarkdownLook} from '../look';
import {renderInlineChildren} from '../renderInlineChildren';
import {
  calculateTableColumnWidths,
  fitTableColumnWidths,
  getMarkdownNodeText,
  getMaxTableColumnWidths,
  isNumericLikeText,
} from './tableColumns';
import {TableScroller} from './TableScroller';
import type {ColumnAlignment, TableCellNode, TableRowNode} from '../tree';
import {useDrawnCells} from './useDrawnCells';
import {useRowHeights, type CellText, type KeepCell} from './useRowHeights';

export interface NativeLikeTableBlockProps {
  rows: readonly TableRowNode[];
  alignments: readonly ColumnAlignment[];
  look: MarkdownLook;
}

/** The tables of one text are mostly as wide as each other, so only its first one stops the drawing to be measured. */
const tableWidths = new WeakMap<MarkdownLook, number>();
/** Beginning with the right width, a table is laid out only once. */
let recentWidth = 0;

/** The width of the element that takes the ruler: known before it is shown, and followed afterwards. */
function useWidth(look: MarkdownLook) {
  const ref = useRef<ComponentRef<typeof View>>(null);
  const [width, setWidth] = useState(() => tableWidths.get(look) ?? recentWidth);
  const take = useCallback(
    (measured: number) => {
      tableWidths.set(look, (recentWidth = measured));
      setWidth(measured);
    },
    [look],
  );
  useLayoutEffect(() => {
    take(tableWidths.get(look) || boxOf(ref.current).width);
  }, [look, take]);
  const onLayout = (event: LayoutChangeEvent) => take(event.nativeEvent.layout.width);
  return {width, ruler: {ref, onLayout}};
}

/** A table whose first column stays in place while the others scroll sideways. */
export function NativeLikeTableBlock({rows: allRows, alignments, look}: NativeLikeTableBlockProps) {
  const {rows, drawMore} = useDrawnCells(allRows);
  const {width, ruler} = useWidth(look);
  const estimates = useMemo(() => getMaxTableColumnWidths(rows, look.fontSize), [rows, look.fontSize]);
  const layOutColumns = useIsCaptured() ? fitTableColumnWidths : calculateTableColumnWidths;
  const widthsKey = layOutColumns(estimates, width).join();
  const widths = useMemo(() => (widthsKey ? widthsKey.split(',').map(Number) : []), [widthsKey]);
  const {heights, keepCell} = useRowHeights(rows, widths, look.fontSize);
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
  const [firstWidth = 0, ...otherWidths] = widths;
  return (
    <PlainView style={styles.table}>
      {/* A line without height: a growing table does not report itself again and again. */}
      <View {...ruler} />
      <PlainView style={styles.columns}>
        {column(0)}
        {estimates.length > 1 && (
          <TableScroller
            theme={look.theme}
            viewportWidth={width - firstWidth}
            contentWidth={otherWidths.reduce((sum, one) => sum + one, 0)}
          >
            {estimates.slice(1).map((_, index) => column(index + 1))}
          </TableScroller>
        )}
      </PlainView>
      {drawMore && (
        <GeneralPressable onPress={drawMore} style={styles.more}>
          <PlainText style={look.styles.link}>显示更多</PlainText>
        </GeneralPressable>
      )}
    </PlainView>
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
  rowHeights: readonly (number | undefined)[];
  keepCell: KeepCell;
}

const EMPTY_CELL: TableCellNode = {type: 'tableCell', children: []};

function NativeLikeTableColumn(props: ColumnProps) {
  const {rows, columnIndex, isLastColumn, look, columnWidth} = props;
  const rule = columnIndex === 0 ? look.styles.firstColumn : look.styles.column;
  return (
    <PlainView style={[{width: columnWidth}, !isLastColumn && rule]}>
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
    </PlainView>
  );
}

interface CellProps extends Pick<ColumnProps, 'columnIndex' | 'look' | 'keepCell'> {
  cell: TableCellNode;
  rowIndex: number;
  isLastRow: boolean;
  align: ColumnAlignment;
  /** Of the row's highest text, where the row may have several lines. */
  height: number | undefined;
}

const NativeLikeTableCell = memo(function NativeLikeTableCell(props: CellProps) {
  const {cell, rowIndex, columnIndex, isLastRow, align, look, height, keepCell} = props;
  const isHeader = rowIndex === 0;
  // The text is kept to be measured, not the cell: the cell already has the row's height.
  const keep = useCallback(
    (text: CellText | null) => keepCell(columnIndex, rowIndex, text),
    [keepCell, columnIndex, rowIndex],
  );
  return (
    <PlainView
      style={[
        !isLastRow && (isHeader ? look.styles.headerCell : look.styles.cell),
        alignments[align ?? 'left'],
        // Without the rule below it, which browsers draw wider than half a point.
        height !== undefined && {minHeight: height, boxSizing: 'content-box'},
      ]}
    >
      <PlainText
        ref={keep}
        style={[
          columnIndex === 0 ? look.styles.firstCellText : look.styles.cellText,
          isHeader && styles.headerText,
          align && textAlignments[align],
          isNumericLikeText(getMarkdownNodeText(cell)) && styles.number,
        ]}
      >
        {/* An empty cell keeps the height of a line. */}
        {cell.children.length ? renderInlineChildren(cell.children, look) : ' '}
      </PlainText>
    </PlainView>
  );
});

const styles = StyleSheet.create({
  table: {marginVertical: 12},
  columns: {flexDirection: 'row'},
  more: {alignItems: 'center', justifyContent: 'center', minHeight: 40, borderRadius: 8},
  headerText: {fontWeight: '600'},
  number: {fontVariant: ['tabular-nums'], letterSpacing: -0.35},
});

const alignments = StyleSheet.create({
  left: {alignItems: 'flex-start'},
  center: {alignItems: 'center'},
  right: {alignItems: 'flex-end'},
});

const textAlignments = StyleSheet.create({
  left: {textAlign: 'left'},
  center: {textAlign: 'center'},
  right: {textAlign: 'right'},
});

import {memo, useCallback, useRef, useState, type ComponentRef, type PropsWithChildren} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {cellOf, drawCellText, ruleBehind, ruleBelow, type CellProps} from './cellText';
import {StepButtons} from './StepButtons';
import type {TableGridProps} from './TableGrid.types';
import {useRowHeights, type DrawnText, type KeepCell} from './useRowHeights';

/** The columns are as wide as they are told to be, so the table's own width has to be known before it is shown. */
export const needsWidth: boolean = true;

/** A table's cells as a stack for each column, all but the first in a scroller. */
export function TableGrid({rows, alignments, look, estimates, widths, scrolled}: TableGridProps) {
  const {heights, keepCell} = useRowHeights(rows, widths, look.fontSize);
  const [first, ...others] = estimates.map((_, index) => (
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
  ));
  return (
    <View style={styles.columns}>
      {first}
      {others.length > 0 && (
        <Scroller look={look} scrolled={scrolled}>
          {others}
        </Scroller>
      )}
    </View>
  );
}

/** Scrolling does not draw the columns again. */
function Scroller({look, scrolled, children}: PropsWithChildren<Pick<TableGridProps, 'look' | 'scrolled'>>) {
  const scroller = useRef<ComponentRef<typeof ScrollView>>(null);
  const [offset, setOffset] = useState(0);
  const stepTo = useCallback((x: number) => {
    scroller.current?.scrollTo({x, animated: true});
    setOffset(x);
  }, []);
  return (
    <View style={styles.scroller}>
      <ScrollView
        ref={scroller}
        horizontal
        directionalLockEnabled
        nestedScrollEnabled
        keyboardShouldPersistTaps="handled"
        scrollEventThrottle={16}
        showsHorizontalScrollIndicator={false}
        onScroll={event => setOffset(event.nativeEvent.contentOffset.x)}
      >
        {children}
      </ScrollView>
      <StepButtons {...scrolled} theme={look.theme} offset={offset} onStep={stepTo} />
    </View>
  );
}

interface ColumnProps extends Pick<TableGridProps, 'rows' | 'look'> {
  columnIndex: number;
  isLastColumn: boolean;
  alignment: CellProps['align'];
  /** Absent until the table's width is known. */
  columnWidth: number | undefined;
  rowHeights: readonly (number | undefined)[];
  keepCell: KeepCell;
}

function NativeLikeTableColumn(props: ColumnProps) {
  const {rows, columnIndex, isLastColumn, look, columnWidth} = props;
  return (
    <View style={[{width: columnWidth}, ruleBehind(columnIndex, isLastColumn, look)]}>
      {rows.map((row, index) => (
        <NativeLikeTableCell
          key={index}
          cell={cellOf(row, columnIndex)}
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

const getTableAlignItems = (alignment: CellProps['align']) =>
  alignment === 'center' ? 'center' : alignment === 'right' ? 'flex-end' : 'flex-start';

interface MeasuredCellProps extends CellProps {
  /** Of the row's highest text, where the row may have several lines. */
  height: number | undefined;
  keepCell: KeepCell;
}

const NativeLikeTableCell = memo(function NativeLikeTableCell(cell: MeasuredCellProps) {
  const {rowIndex, columnIndex, align, height, keepCell} = cell;
  // The text is kept to be measured, not the cell: the cell already has the row's height.
  const keep = useCallback(
    (text: DrawnText | null) => keepCell(columnIndex, rowIndex, text),
    [keepCell, columnIndex, rowIndex],
  );
  return (
    <View
      style={[
        ruleBelow(cell),
        {alignItems: getTableAlignItems(align)},
        // The height does not count the rule below the cell.
        height !== undefined && {minHeight: height, boxSizing: 'content-box'},
      ]}
    >
      {drawCellText(cell, {ref: keep})}
    </View>
  );
});

const styles = StyleSheet.create({
  columns: {flexDirection: 'row'},
  scroller: {flex: 1, minWidth: 0},
});

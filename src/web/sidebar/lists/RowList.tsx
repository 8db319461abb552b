import {useLayoutEffect, useMemo, useRef, type ReactElement, type RefObject} from 'react';
import {FlatList, StyleSheet} from 'react-native';
import {keepsBarRoom, scrollBarRoom} from '@/device/views/scrollBar';
import {useListPlace} from '@/navigation/place/useListPlace';

/** Beside the rows. The scroll bar lies in it, so that they are as wide as the controls above them. */
const MARGIN = 8;

interface RowListProps<Row> {
  label: string;
  rows: readonly Row[];
  keyOf: (row: Row) => string;
  heightOf: (row: Row) => number;
  renderRow: (row: Row) => ReactElement;
}

/** A list of the sidebar. Its rows' heights are known, so only those near the window exist, however many there are. */
export function RowList<Row>({label, rows, keyOf, heightOf, renderRow}: RowListProps<Row>) {
  const layouts = useMemo(() => layOut(rows, heightOf), [rows, heightOf]);
  const place = useListPlace<FlatList<Row>>(label);
  useSteadyRows(place.ref, rows, keyOf, layouts);
  return (
    <FlatList
      role="list"
      aria-label={label}
      data={rows}
      keyExtractor={keyOf}
      renderItem={({item}) => renderRow(item)}
      getItemLayout={(_rows, index) => layouts[index] ?? {index, offset: 0, length: 0}}
      initialNumToRender={24}
      maxToRenderPerBatch={40}
      updateCellsBatchingPeriod={16}
      scrollEventThrottle={16}
      windowSize={3}
      style={keepsBarRoom()}
      contentContainerStyle={[styles.content, {paddingRight: Math.max(MARGIN - scrollBarRoom(), 0)}]}
      {...place}
    />
  );
}

function layOut<Row>(rows: readonly Row[], heightOf: (row: Row) => number) {
  let end = 0;
  return rows.map((row, index) => {
    const length = heightOf(row);
    end += length;
    return {index, offset: end - length, length};
  });
}

type Layouts = ReturnType<typeof layOut>;

/** Rows that come, go or move outside the view leave in their place those that are being looked at. */
function useSteadyRows<Row>(
  list: RefObject<FlatList<Row> | null>,
  rows: readonly Row[],
  keyOf: (row: Row) => string,
  layouts: Layouts,
): void {
  const last = useRef({rows, layouts});
  useLayoutEffect(() => {
    const before = last.current;
    last.current = {rows, layouts};
    const box = list.current?.getScrollableNode() as HTMLElement | undefined;
    if (before.rows === rows || !box?.scrollTop) return;
    const {scrollTop: top, clientHeight} = box;
    const seen = before.layouts.filter(
      ({offset, length}) => offset + length > top && offset < top + clientHeight,
    );
    const places = new Map(rows.map((row, index) => [keyOf(row), layouts[index]!.offset]));
    const shifts = seen
      .map(({index, offset}) => (places.get(keyOf(before.rows[index]!)) ?? NaN) - offset)
      .filter(shift => !Number.isNaN(shift))
      .sort((one, other) => one - other);
    // One of them may have moved to the top. Another list altogether has no place to keep.
    if (shifts.length > seen.length / 2) box.scrollTop = top + shifts[shifts.length >> 1]!;
  }, [list, rows, keyOf, layouts]);
}

const styles = StyleSheet.create({content: {paddingLeft: MARGIN, paddingBottom: 16}});

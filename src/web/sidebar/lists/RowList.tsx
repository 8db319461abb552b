import {useMemo, type ReactElement} from 'react';
import {FlatList, StyleSheet} from 'react-native';
import {useListPlace} from '@/navigation/place/useListPlace';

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
      contentContainerStyle={styles.content}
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

const styles = StyleSheet.create({content: {paddingHorizontal: 8, paddingBottom: 16}});

import {Fragment, useState, type ReactNode} from 'react';
import {StyleSheet, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {Pager} from '@/ui/controls/Pager';

const PAGE_SIZE = 5;

interface PagedListProps<Item> {
  /** Another list starts on its first page. */
  items: readonly Item[];
  renderItem: (item: Item) => ReactNode;
}

/** Five entries at a time, with a line between them. */
export function PagedList<Item>({items, renderItem}: PagedListProps<Item>) {
  const {Colors} = useThemeContext();
  const [turned, setTurned] = useState({items, page: 1});
  const page = turned.items === items ? turned.page : 1;
  const start = (page - 1) * PAGE_SIZE;

  return (
    <View style={styles.list}>
      {items.slice(start, start + PAGE_SIZE).map((item, place) => (
        // By place: ids may repeat, and the entries keep no state.
        <Fragment key={place}>
          {place > 0 && <View style={[styles.line, {backgroundColor: Colors.BORDER_1}]} />}
          {renderItem(item)}
        </Fragment>
      ))}
      <Pager
        page={page}
        total={items.length}
        pageSize={PAGE_SIZE}
        onTurn={next => setTurned({items, page: next})}
      />
    </View>
  );
}

const styles = StyleSheet.create({list: {gap: 12}, line: {height: 1}});

import {useState, type ReactNode} from 'react';
import {StyleSheet, View, type LayoutChangeEvent} from 'react-native';
import {inert} from '@/device/repairs/inert';

interface Fit {
  room: number;
  gap: number;
  moreWidth: number;
}

/** How many items from the start fit into a row, which needs its "more" control unless all do. */
export function countFitting(widths: readonly number[], {room, gap, moreWidth}: Fit): number {
  let end = -gap;
  const ends = widths.map(width => (end += gap + width));
  if (room <= 0 || end <= room) return widths.length;
  return ends.filter(itemEnd => itemEnd <= room - moreWidth - gap).length;
}

interface FittingRowProps<Item> {
  items: readonly Item[];
  keyOf: (item: Item) => string;
  renderItem: (item: Item) => ReactNode;
  /** The control behind the last item that fits, which offers the others. */
  renderMore: (others: readonly Item[]) => ReactNode;
  moreWidth: number;
  /** Taken for an item that has not been measured yet. */
  guessedWidth: number;
  gap: number;
  role?: 'tablist';
}

/** A row that takes the width left to it, and shows as many of its items as fit whole. */
export function FittingRow<Item>({
  items,
  keyOf,
  renderItem,
  renderMore,
  moreWidth,
  guessedWidth,
  gap,
  role,
}: FittingRowProps<Item>) {
  const [room, setRoom] = useState(0);
  const [widths, setWidths] = useState<ReadonlyMap<string, number>>(new Map());
  const count = countFitting(
    items.map(item => widths.get(keyOf(item)) || guessedWidth),
    {room, gap, moreWidth},
  );

  const measure = (key: string) => (event: LayoutChangeEvent) => {
    const {width} = event.nativeEvent.layout;
    setWidths(known => (known.get(key) === width ? known : new Map(known).set(key, width)));
  };

  return (
    <View style={styles.area} onLayout={event => setRoom(event.nativeEvent.layout.width)}>
      <View role={role} style={[styles.row, {gap}]}>
        {items.slice(0, count).map(item => (
          <View key={keyOf(item)}>{renderItem(item)}</View>
        ))}
        {count < items.length && renderMore(items.slice(count))}
      </View>
      <View aria-hidden {...inert} style={styles.copies}>
        {items.map(item => (
          <View key={keyOf(item)} onLayout={measure(keyOf(item))}>
            {renderItem(item)}
          </View>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  area: {flex: 1, minWidth: 0, overflow: 'hidden'},
  row: {flexDirection: 'row', alignItems: 'center'},
  // Wider than any item, so that none is squeezed by the room that it is measured for.
  copies: {
    position: 'absolute',
    top: -9999,
    width: 9999,
    alignItems: 'flex-start',
    opacity: 0,
    pointerEvents: 'none',
  },
});

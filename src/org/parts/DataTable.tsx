import {useEffect, useEffectEvent, useRef, useState, type ReactElement, type ReactNode} from 'react';
import {ScrollView, StyleSheet, Text, View, type FlatList, type ViewStyle} from 'react-native';
import type {LoadPhase} from '@/core/loadPhase';
import {watchUserMoves} from '@/core/userMoves';
import {GrowingList} from '@/device/views/GrowingList';
import {useListPlace} from '@/navigation/place/useListPlace';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {EmptyState} from '@/ui/states/EmptyState';

export interface Column<Key extends string> {
  key: Key;
  title: string;
  size: Pick<ViewStyle, 'width' | 'minWidth'>;
  /** For figures, so that their digits stand under each other. */
  isAtRight?: boolean;
}

export const ROW_HEIGHT = 64;
export const ROW_PADDING = 16;
const HEADER_HEIGHT = 44;
/** Of the visible height: with no more than this left below it, the end is near. */
const NEAR_END = 0.2;

interface DataTableProps<Row> {
  label: string;
  columns: readonly Column<string>[];
  /** In a narrower place the table scrolls sideways. */
  minWidth: number;
  rows: readonly Row[];
  keyOf: (row: Row) => string;
  /** Gives a memoised component that draws a `TableRow`. */
  renderRow: (row: Row) => ReactElement;
  /** Rows are higher than `ROW_HEIGHT`, as high as their texts make them. */
  hasTallRows?: boolean;
  /** What is known of the rows, and what stands in their place while there are none. */
  phase: LoadPhase;
  emptyText: string;
  /** Ends what the rows are filtered by; given while they are. */
  onShowAll?: () => void;
  onRetry: () => unknown;
  footer?: ReactNode;
  /** Called once for the same `rows` in each scrolling down to their end, and for every new `rows` that leaves it in sight. */
  onNearEnd?: () => void;
}

const evenLayout = (_rows: unknown, index: number) => ({
  index,
  length: ROW_HEIGHT,
  offset: HEADER_HEIGHT + index * ROW_HEIGHT,
});

/** Fills the height that is left, and scrolls its rows under their header. */
export function DataTable<Row>(props: DataTableProps<Row>) {
  const {
    label,
    columns,
    minWidth,
    rows,
    keyOf,
    renderRow,
    hasTallRows,
    phase,
    emptyText,
    onShowAll,
    onRetry,
    footer,
    onNearEnd,
  } = props;
  const {Colors} = useThemeContext();
  const [frame, setFrame] = useState({width: 0, height: 0});
  const offset = useRef(0);
  const [isNewMove] = useState(watchUserMoves);
  const reportedFor = useRef<readonly Row[]>(undefined);
  const place = useListPlace<FlatList<Row>>(label);

  // The list's own report comes once for each height of its content, and so not after a page without a new row.
  function reportEnd() {
    const unseen = HEADER_HEIGHT + rows.length * ROW_HEIGHT - offset.current - frame.height;
    if (frame.height === 0 || unseen > frame.height * NEAR_END) return;
    reportedFor.current = rows;
    onNearEnd?.();
  }
  const reportNewEnd = useEffectEvent(reportEnd);
  useEffect(() => reportNewEnd(), [rows, frame.height]);

  return (
    <View style={[styles.frame, {borderColor: Colors.BORDER_1, backgroundColor: Colors.BG_1}]}>
      <ScrollView
        horizontal
        style={StyleSheet.absoluteFill}
        contentContainerStyle={[styles.sheet, {minWidth}]}
        onLayout={({nativeEvent: {layout}}) => setFrame({width: layout.width, height: layout.height})}
      >
        <GrowingList
          role="table"
          aria-label={label}
          data={rows}
          keyExtractor={keyOf}
          renderItem={({item}) => renderRow(item)}
          getItemLayout={hasTallRows ? undefined : evenLayout}
          // Inside the list, so that a scroll bar takes the same room from it as from the rows.
          ListHeaderComponent={<Header columns={columns} />}
          stickyHeaderIndices={[0]}
          ListFooterComponent={<View style={{maxWidth: frame.width}}>{footer}</View>}
          initialNumToRender={hasTallRows ? rows.length : 10}
          maxToRenderPerBatch={10}
          windowSize={5}
          scrollEventThrottle={16}
          onScroll={({nativeEvent: {contentOffset}}) => {
            const isDownward = contentOffset.y > offset.current;
            offset.current = contentOffset.y;
            if (isNewMove()) reportedFor.current = undefined;
            if (isDownward && reportedFor.current !== rows) reportEnd();
          }}
          {...place}
        />
      </ScrollView>
      {rows.length === 0 && (
        // Only a button takes presses: elsewhere the table is scrolled sideways.
        <View style={[styles.notice, phase !== 'failed' && !onShowAll && styles.untouched]}>
          <EmptyState
            phase={phase}
            text={onShowAll ? `没有符合条件的${label}` : emptyText}
            action={onShowAll && {text: '显示全部', onPress: onShowAll}}
            onRetry={onRetry}
          />
        </View>
      )}
    </View>
  );
}

function Header({columns}: {columns: readonly Column<string>[]}) {
  const {Colors} = useThemeContext();
  return (
    <View role="row" style={[styles.header, {backgroundColor: Colors.BG_2, borderColor: Colors.BORDER_1}]}>
      {columns.map(({key, title, size, isAtRight}) => (
        <View key={key} role="columnheader" style={[size, isAtRight ? styles.rightCell : styles.cell]}>
          <Text style={[styles.title, {color: Colors.TEXT_2}]}>{title}</Text>
        </View>
      ))}
    </View>
  );
}

interface TableRowProps<Key extends string> {
  columns: readonly Column<Key>[];
  cells: Record<Key, ReactNode>;
}

export function TableRow<Key extends string>({columns, cells}: TableRowProps<Key>) {
  const {Colors} = useThemeContext();
  const [isHovered, setIsHovered] = useState(false);
  return (
    <View
      role="row"
      onPointerEnter={() => setIsHovered(true)}
      onPointerLeave={() => setIsHovered(false)}
      style={[styles.row, {borderColor: Colors.BORDER_1}, isHovered && {backgroundColor: Colors.BG_2}]}
    >
      {columns.map(({key, size, isAtRight}) => (
        <View key={key} role="cell" style={[size, isAtRight ? styles.rightCell : styles.cell]}>
          {cells[key]}
        </View>
      ))}
    </View>
  );
}

const line = {
  flexDirection: 'row',
  alignItems: 'center',
  paddingHorizontal: ROW_PADDING,
  borderBottomWidth: 1,
} as const;

const styles = StyleSheet.create({
  // The least height is for small windows, where the page around the table scrolls too.
  frame: {flexGrow: 1, minHeight: 300, borderWidth: 1, borderRadius: 12, overflow: 'hidden'},
  sheet: {width: '100%'},
  header: {...line, height: HEADER_HEIGHT},
  title: {fontSize: 13, lineHeight: 18, fontWeight: '500'},
  row: {...line, minHeight: ROW_HEIGHT, paddingVertical: 10},
  cell: {flexShrink: 1, paddingRight: 16},
  rightCell: {flexShrink: 1, alignItems: 'flex-end'},
  notice: {...StyleSheet.absoluteFill, top: HEADER_HEIGHT, justifyContent: 'center'},
  untouched: {pointerEvents: 'none'},
});

import {useCallback, useEffect, useImperativeHandle, useMemo, useRef, useState} from 'react';
import {FlatList, StyleSheet, type NativeScrollEvent, type NativeSyntheticEvent} from 'react-native';
import {END_DISTANCE, type MessageListProps} from './MessageList.types';
import {shiftToField} from './shiftToField';
import {usePullAtOldest} from './usePullAtOldest';

const NARROW = {initialNumToRender: 10, maxToRenderPerBatch: 6, updateCellsBatchingPeriod: 60, windowSize: 7};
const WIDE = {initialNumToRender: 12, maxToRenderPerBatch: 8, updateCellsBatchingPeriod: 50, windowSize: 9};
// The newest row grows at its end, so the place is taken from the row above it.
const KEEP_PLACE = {minIndexForVisible: 1};
const RETRY_MS = 50;
const GIVE_UP_MS = 3000;

/** A conversation, its newest row at the bottom. It keeps to its end, or else to what is being read. */
export function MessageList<Row>({
  rows,
  keyOf,
  renderRow,
  header,
  spaceAbove = 0,
  spaceBelow = 0,
  isWide = false,
  scrollEnabled = true,
  isHeld = false,
  onAtEndChange,
  onReachOldest,
  onPullAtOldest,
  ref,
}: MessageListProps<Row>) {
  const list = useRef<FlatList<Row>>(null);
  const offset = useRef(0);
  const [isAtEnd, setIsAtEnd] = useState(true);
  const retry = useRef<ReturnType<typeof setTimeout>>(undefined);
  const soughtSince = useRef(0);
  const pull = usePullAtOldest(onPullAtOldest);
  useEffect(() => () => clearTimeout(retry.current), []);

  const scrollToRow = (index: number) => {
    if (index >= 0 && index < (list.current?.props.data?.length ?? 0)) {
      list.current?.scrollToIndex({index, viewPosition: 0.5});
    }
  };
  useImperativeHandle(ref, () => ({
    scrollToRow(index) {
      soughtSince.current = Date.now();
      scrollToRow(index);
    },
    scrollToNewest({atOnce = false} = {}) {
      // A growing answer asks for its end again and again; at the very end there is nowhere to go.
      if (offset.current <= 0) return;
      clearTimeout(retry.current);
      list.current?.scrollToOffset({offset: 0, animated: !atOnce});
    },
  }));

  const handleScroll = ({nativeEvent}: NativeSyntheticEvent<NativeScrollEvent>) => {
    const wasAtEnd = offset.current <= END_DISTANCE;
    offset.current = nativeEvent.contentOffset.y;
    if (wasAtEnd === offset.current <= END_DISTANCE) return;
    setIsAtEnd(!wasAtEnd);
    onAtEndChange?.(!wasAtEnd);
  };
  /** The keyboard takes the lower part of the list, and all that stands above it moves up. */
  const keepFieldInView = () => {
    const shift = shiftToField(list.current?.getNativeScrollRef(), spaceBelow);
    if (shift) list.current?.scrollToOffset({offset: offset.current + shift, animated: false});
  };
  const renderItem = useCallback(
    ({item, index}: {item: Row; index: number}) => renderRow(item, index),
    [renderRow],
  );
  // The list stands on its head: its top is below the newest row.
  const content = useMemo(
    () => [styles.content, {paddingTop: spaceBelow, paddingBottom: spaceAbove}],
    [spaceAbove, spaceBelow],
  );

  return (
    <FlatList
      ref={list}
      inverted
      data={rows}
      keyExtractor={keyOf}
      renderItem={renderItem}
      ListFooterComponent={header ?? undefined}
      onScroll={handleScroll}
      scrollEventThrottle={16}
      scrollEnabled={scrollEnabled}
      maintainVisibleContentPosition={isAtEnd && !isHeld ? undefined : KEEP_PLACE}
      onEndReached={onReachOldest && (() => onReachOldest())}
      onEndReachedThreshold={0.1}
      // The row has never been drawn: going near it draws it.
      onScrollToIndexFailed={({index, averageItemLength}) => {
        list.current?.scrollToOffset({offset: index * averageItemLength, animated: false});
        clearTimeout(retry.current);
        if (Date.now() - soughtSince.current < GIVE_UP_MS)
          retry.current = setTimeout(() => scrollToRow(index), RETRY_MS);
      }}
      // Android would look for a field where it stands in an upright list, and lead far away from it.
      scrollsChildToFocus={false}
      onLayout={keepFieldInView}
      {...pull}
      {...(isWide ? WIDE : NARROW)}
      removeClippedSubviews
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={isWide}
      style={styles.list}
      contentContainerStyle={content}
    />
  );
}

const styles = StyleSheet.create({
  list: {flex: 1},
  content: {flexGrow: 1, justifyContent: 'flex-end'},
});

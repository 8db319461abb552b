import {useEffect, useImperativeHandle, useLayoutEffect, useRef, useState, type ComponentRef} from 'react';
import {
  ScrollView,
  View,
  type FlatList,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollViewProps,
  type ViewProps,
} from 'react-native';
import {GrowingList} from './GrowingList.web';
import {namedRow} from './rowsPlace.web';
import {createRowPlaces, type RowPlace} from './rowPlaces.web';
import type {SteadyListProps} from './SteadyList.types';

interface CellProps extends ViewProps {
  cellKey: string;
  item: unknown;
  index: number;
}

/** So long the list is given to draw the row that the reader was at. On a busy machine that takes some frames. */
const LONGEST_SEEK_MS = 1000;

/** The parts of a list that tell where its rows are, and that let it be scrolled. */
function createParts() {
  const places = createRowPlaces();
  let hearScroll: ScrollViewProps['onScroll'];

  function Cell({cellKey, children, item: _item, index, ...view}: CellProps) {
    const cell = useRef<ComponentRef<typeof View>>(null);
    useLayoutEffect(() => places.watch(cellKey, cell.current as unknown as HTMLElement), [cellKey]);
    return (
      <View ref={cell} {...view} {...namedRow(cellKey, index)}>
        {children}
      </View>
    );
  }

  function Scroller(scroller: ScrollViewProps) {
    const {onScroll} = scroller;
    useLayoutEffect(() => {
      hearScroll = onScroll;
    }, [onScroll]);
    return <ScrollView {...scroller} />;
  }

  return {
    ...places,
    Cell,
    drawScroller: (scroller: ScrollViewProps) => <Scroller {...scroller} />,

    /**
     * Tells the list itself, which so draws the rows before the next paint. The browser's event comes after it: a gap
     * would show.
     */
    scrollTo(box: HTMLElement, top: number) {
      box.scrollTop = top;
      const nativeEvent = {
        contentOffset: {x: 0, y: box.scrollTop},
        contentSize: {width: box.scrollWidth, height: box.scrollHeight},
        layoutMeasurement: {width: box.offsetWidth, height: box.offsetHeight},
      };
      hearScroll?.({nativeEvent, timeStamp: Date.now()} as NativeSyntheticEvent<NativeScrollEvent>);
    },
  };
}

/** A list that shows the same rows while others come or go above them. At its top it shows what comes. */
export function SteadyList<Row>({
  data,
  keyExtractor,
  question,
  onScrolled,
  ref,
  ...list
}: SteadyListProps<Row>) {
  const own = useRef<FlatList<Row>>(null);
  useImperativeHandle(ref, () => own.current!);
  const [parts] = useState(createParts);
  const place = useRef<RowPlace>(undefined);
  const frame = useRef(0);
  const [shown, setShown] = useState({data, keys: data.map(keyExtractor)});
  if (shown.data !== data) setShown({data, keys: data.map(keyExtractor)});
  const {keys} = shown;
  const getBox = () => own.current?.getScrollableNode() as HTMLElement | undefined;

  function notePlace() {
    const box = getBox();
    if (!box) return;
    onScrolled?.(box.scrollTop);
    // While the reader's row is sought, others pass by that are not his place.
    if (frame.current) return;
    place.current = box.scrollTop > 0 ? parts.firstInSight(box) : undefined;
  }

  const askedBefore = useRef(question);
  useLayoutEffect(() => {
    if (askedBefore.current === question) return;
    askedBefore.current = question;
    place.current = undefined;
    getBox()?.scrollTo(0, 0);
  }, [question]);

  useLayoutEffect(() => {
    const box = getBox();
    const kept = place.current;
    if (!box || !kept || parts.align(kept, box)) return;
    const index = keys.indexOf(kept.key);
    if (index < 0) return;

    // The row is too far away to be drawn, so its place is a guess by the known heights. It is put right once the row
    // is there.
    cancelAnimationFrame(frame.current);
    const giveUpAt = performance.now() + LONGEST_SEEK_MS;
    const seek = () => {
      frame.current = 0;
      if (!parts.align(kept, box) && performance.now() < giveUpAt)
        frame.current = requestAnimationFrame(seek);
    };
    frame.current = requestAnimationFrame(seek);
    parts.scrollTo(box, parts.layoutOf(keys, index).offset - kept.top);
  }, [keys, parts]);
  useEffect(() => () => cancelAnimationFrame(frame.current), []);

  return (
    <GrowingList
      {...list}
      ref={own}
      data={data}
      keyExtractor={keyExtractor}
      getItemLayout={(_data, index) => parts.layoutOf(keys, index)}
      CellRendererComponent={parts.Cell}
      renderScrollComponent={parts.drawScroller}
      scrollEventThrottle={1}
      onScroll={notePlace}
    />
  );
}

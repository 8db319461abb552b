import {useRef} from 'react';
import type {FlatListProps, ViewStyle} from 'react-native';

/** Stretched over the window, the content of a short list would keep its height as rows come, and nothing tells of them. */
const AS_ITS_ROWS: ViewStyle = {flexGrow: 0};

type EndProps<Row> = Pick<
  FlatListProps<Row>,
  'data' | 'contentContainerStyle' | 'onLayout' | 'onContentSizeChange' | 'onEndReached'
>;

/**
 * The toolkit tells of a list's end as the reader comes near it. A list that is shorter than its window cannot be scrolled:
 * it asks for more rows by itself until the window is full.
 */
export function useShortListEnd<Row>(list: EndProps<Row>): Partial<EndProps<Row>> {
  const {data, contentContainerStyle, onLayout, onContentSizeChange, onEndReached} = list;
  const heights = useRef({content: 0, window: 0});
  if (!onEndReached) return {};

  const isShort = () => heights.current.window > 0 && heights.current.content <= heights.current.window;
  function note(change: Partial<typeof heights.current>) {
    Object.assign(heights.current, change);
    if (data?.length && isShort()) onEndReached?.({distanceFromEnd: 0});
  }
  return {
    contentContainerStyle: data?.length ? [contentContainerStyle, AS_ITS_ROWS] : contentContainerStyle,
    onLayout(event) {
      onLayout?.(event);
      note({window: event.nativeEvent.layout.height});
    },
    onContentSizeChange(width, height) {
      onContentSizeChange?.(width, height);
      note({content: height});
    },
    onEndReached: event => isShort() || onEndReached(event),
  };
}

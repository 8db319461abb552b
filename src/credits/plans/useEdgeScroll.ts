import {useRef, useState} from 'react';
import type {ScrollViewInstance, ScrollViewProps} from 'react-native';

const TOLERANCE = 2;

/** A sideways scroller without a scroll bar, and the button that leads to its other end. */
export function useEdgeScroll() {
  const scroller = useRef<ScrollViewInstance>(null);
  const [containerWidth, setContainerWidth] = useState(0);
  const [contentWidth, setContentWidth] = useState(0);
  const [isAtStart, setIsAtStart] = useState(true);

  const scrollProps = {
    horizontal: true,
    showsHorizontalScrollIndicator: false,
    scrollEventThrottle: 16,
    onLayout: event => setContainerWidth(event.nativeEvent.layout.width),
    onContentSizeChange: setContentWidth,
    onScroll: event => setIsAtStart(event.nativeEvent.contentOffset.x <= TOLERANCE),
  } satisfies ScrollViewProps;

  return {
    scroller,
    scrollProps,
    isOverflowing: containerWidth > 0 && contentWidth - containerWidth > TOLERANCE,
    edgeButton: {isAtStart, onPress: () => scroller.current?.scrollTo({x: isAtStart ? contentWidth : 0})},
  };
}

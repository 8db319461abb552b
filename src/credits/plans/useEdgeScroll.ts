import {useEffect, useEffectEvent, useRef, useState} from 'react';
import type {ScrollViewInstance, ScrollViewProps} from 'react-native';

const TOLERANCE = 2;

/** A sideways scroller without a scroll bar, and the button that leads to its other end. */
export function useEdgeScroll({opensAtEnd = false} = {}) {
  const scroller = useRef<ScrollViewInstance>(null);
  const [containerWidth, setContainerWidth] = useState(0);
  const [contentWidth, setContentWidth] = useState(0);
  const [isAtStart, setIsAtStart] = useState(!opensAtEnd);
  const isOverflowing = containerWidth > 0 && contentWidth - containerWidth > TOLERANCE;

  useEffect(() => {
    if (!opensAtEnd || !isOverflowing) return;
    const frame = requestAnimationFrame(() => {
      scroller.current?.scrollToEnd({animated: false});
      setIsAtStart(false);
    });
    return () => cancelAnimationFrame(frame);
  }, [opensAtEnd, isOverflowing]);

  // In a narrower window the last would stand outside, on the side that has no button.
  const stayAtEnd = useEffectEvent(() => {
    if (opensAtEnd && !isAtStart) scroller.current?.scrollToEnd({animated: false});
  });
  useEffect(() => stayAtEnd(), [containerWidth]);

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
    isOverflowing,
    edgeButton: {isAtStart, onPress: () => scroller.current?.scrollTo({x: isAtStart ? contentWidth : 0})},
  };
}

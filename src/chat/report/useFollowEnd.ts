import {useCallback, useEffect, useRef} from 'react';
import type {NativeScrollEvent, NativeSyntheticEvent, ScrollViewInstance} from 'react-native';

const END_DISTANCE = 60;
const SCROLL_INTERVAL_MS = 80;
/** So long after the start of a drag a scroll is the user's own. */
const DRAG_MS = 250;

/**
 * Keeps a scroll view at the end of a growing text until the user scrolls up, and again once he is back there.
 * A text that is whole already is read from its beginning.
 */
export function useFollowEnd(text: string, isGrowing: boolean) {
  const scrollView = useRef<ScrollViewInstance>(null);
  const isFollowing = useRef(isGrowing);
  const lastDragAt = useRef(0);
  const lastScrollAt = useRef(0);

  const onScrollBeginDrag = useCallback(() => {
    lastDragAt.current = Date.now();
  }, []);

  const onScroll = useCallback(({nativeEvent}: NativeSyntheticEvent<NativeScrollEvent>) => {
    const {contentSize, contentOffset, layoutMeasurement} = nativeEvent;
    const isAtEnd = contentSize.height - contentOffset.y - layoutMeasurement.height <= END_DISTANCE;
    if (isAtEnd) isFollowing.current = true;
    else if (Date.now() - lastDragAt.current < DRAG_MS) isFollowing.current = false;
  }, []);

  const follow = useCallback(() => {
    if (!isFollowing.current || Date.now() - lastScrollAt.current < SCROLL_INTERVAL_MS) return;
    lastScrollAt.current = Date.now();
    requestAnimationFrame(() => scrollView.current?.scrollToEnd({animated: true}));
  }, []);
  useEffect(follow, [follow, text]);

  return {ref: scrollView, onScroll, onScrollBeginDrag, onContentSizeChange: follow, scrollEventThrottle: 16};
}

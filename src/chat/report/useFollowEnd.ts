import {useCallback, useEffect, useRef} from 'react';
import type {NativeScrollEvent, NativeSyntheticEvent, ScrollViewInstance} from 'react-native';
import {HAS_NATIVE_ANIMATIONS} from '@/device/system';

const END_DISTANCE = 60;
const SCROLL_INTERVAL_MS = 80;
/** So long after the user has moved up a little, the view is still his. */
const REST_MS = 250;

/**
 * Keeps a scroll view at the end of a growing text until the user scrolls up, and again once he is back there.
 * A text that is whole already is read from its beginning.
 */
export function useFollowEnd(text: string, isGrowing: boolean) {
  const scrollView = useRef<ScrollViewInstance>(null);
  const isFollowing = useRef(isGrowing);
  const offset = useRef(0);
  const lastUpAt = useRef(0);
  const lastScrollAt = useRef(0);

  const onScroll = useCallback(({nativeEvent}: NativeSyntheticEvent<NativeScrollEvent>) => {
    const {contentSize, contentOffset, layoutMeasurement} = nativeEvent;
    // Only the user moves up, be it with a finger, a wheel or a key.
    const isUp = contentOffset.y < offset.current;
    offset.current = contentOffset.y;
    if (isUp) lastUpAt.current = Date.now();
    const isAtEnd = contentSize.height - contentOffset.y - layoutMeasurement.height <= END_DISTANCE;
    if (isAtEnd) isFollowing.current = true;
    else if (isUp) isFollowing.current = false;
  }, []);

  const follow = useCallback(() => {
    const now = Date.now();
    const isResting = now - lastUpAt.current >= REST_MS;
    if (!isFollowing.current || !isResting || now - lastScrollAt.current < SCROLL_INTERVAL_MS) return;
    lastScrollAt.current = now;
    // A browser takes no wheel and no finger while it glides, and it would glide all the time.
    requestAnimationFrame(() => scrollView.current?.scrollToEnd({animated: HAS_NATIVE_ANIMATIONS}));
  }, []);
  useEffect(follow, [follow, text]);

  return {ref: scrollView, onScroll, onContentSizeChange: follow, scrollEventThrottle: 16};
}

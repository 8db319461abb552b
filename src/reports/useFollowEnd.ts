import {useCallback, useEffect, useRef, type RefObject} from 'react';
import type {NativeScrollEvent, NativeSyntheticEvent, ScrollViewInstance} from 'react-native';
import {HAS_NATIVE_ANIMATIONS} from '@/device/system';

const END_DISTANCE = 60;
const SCROLL_INTERVAL_MS = 80;
/** So long after the user's last move the view is still his. */
const REST_MS = 250;

/**
 * Keeps a scroll view at the end of a growing text until the user scrolls up, and again once he is back there.
 * A finished text stays where its reader is.
 */
export function useFollowEnd(
  scrollView: RefObject<ScrollViewInstance | null>,
  text: string,
  isGrowing: boolean,
) {
  const isFollowing = useRef(true);
  const offset = useRef(0);
  const lastMoveAt = useRef(0);
  const lastScrollAt = useRef(0);

  const noteMove = useCallback(() => {
    lastMoveAt.current = Date.now();
  }, []);

  const onScroll = useCallback(
    ({nativeEvent}: NativeSyntheticEvent<NativeScrollEvent>) => {
      const {contentSize, contentOffset, layoutMeasurement} = nativeEvent;
      // Only the user moves up, be it with a finger, a wheel or a key.
      const isUp = contentOffset.y < offset.current;
      offset.current = contentOffset.y;
      if (isUp) noteMove();
      const isAtEnd = contentSize.height - contentOffset.y - layoutMeasurement.height <= END_DISTANCE;
      if (isAtEnd) isFollowing.current = true;
      else if (isUp) isFollowing.current = false;
    },
    [noteMove],
  );

  const follow = useCallback(() => {
    if (!isGrowing) return;
    const isFree = () => isFollowing.current && Date.now() - lastMoveAt.current >= REST_MS;
    if (!isFree() || Date.now() - lastScrollAt.current < SCROLL_INTERVAL_MS) return;
    lastScrollAt.current = Date.now();
    requestAnimationFrame(() => {
      // A browser takes no wheel and no finger while it glides, and here it would glide all the time.
      if (isFree()) scrollView.current?.scrollToEnd({animated: HAS_NATIVE_ANIMATIONS});
    });
  }, [isGrowing, scrollView]);
  useEffect(follow, [follow, text]);

  return {
    onScroll,
    onContentSizeChange: follow,
    scrollEventThrottle: 16,
    onTouchMove: noteMove,
    // Known to browsers alone.
    onWheel: noteMove,
  };
}

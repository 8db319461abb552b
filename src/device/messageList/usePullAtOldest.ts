import {useRef} from 'react';
import type {GestureResponderEvent, NativeScrollEvent, NativeSyntheticEvent} from 'react-native';
import {PULL_DISTANCE} from '../PullControl.types';

type ScrollEvent = NativeSyntheticEvent<NativeScrollEvent>;

const isAtOldest = ({nativeEvent: {contentOffset, contentSize, layoutMeasurement}}: ScrollEvent) =>
  contentSize.height - layoutMeasurement.height - contentOffset.y < 2;

/**
 * The handlers by which a list that stands on its head learns of a pull at its visible top. The system's own
 * control would sit at its bottom.
 */
export function usePullAtOldest(onPull: (() => void) | undefined) {
  const beganAtOldest = useRef(false);
  const touchY = useRef(0);
  if (!onPull) return undefined;
  return {
    onScrollBeginDrag(event: ScrollEvent) {
      beganAtOldest.current = isAtOldest(event);
    },
    onScrollEndDrag(event: ScrollEvent) {
      if (beganAtOldest.current && isAtOldest(event)) onPull();
    },
    // A list too short to scroll reports no drag. One that scrolls takes the touch away, which then never ends.
    onTouchStart({nativeEvent}: GestureResponderEvent) {
      touchY.current = nativeEvent.pageY;
    },
    onTouchEnd({nativeEvent}: GestureResponderEvent) {
      if (nativeEvent.pageY - touchY.current >= PULL_DISTANCE) onPull();
    },
  };
}

import {useLayoutEffect, useRef, useState} from 'react';
import {Animated, type GestureResponderHandlers} from 'react-native';

const CLOSING_DRAG = 100;

/**
 * Lets a sheet follow a finger on its handle: `offset` is how far down the sheet stands.
 * Far enough down it asks to be closed, if that may be.
 */
export function usePullDown(onClose: (() => void) | undefined, isLeaving: boolean) {
  const [offset] = useState(() => new Animated.Value(0));
  const startY = useRef(0);

  // A sheet that leaves goes on from where the finger let go, instead of jumping up first.
  useLayoutEffect(() => {
    if (isLeaving) offset.stopAnimation();
    else offset.setValue(0);
  }, [isLeaving, offset]);

  // Without a swing, which would lift the sheet off the screen's edge.
  const settle = () => Animated.spring(offset, {toValue: 0, bounciness: 0, useNativeDriver: false}).start();
  const handlers: GestureResponderHandlers = {
    onStartShouldSetResponder: () => true,
    onMoveShouldSetResponder: () => true,
    onResponderTerminationRequest: () => false,
    onResponderGrant: ({nativeEvent}) => {
      startY.current = nativeEvent.pageY;
    },
    onResponderMove: ({nativeEvent}) => {
      const distance = nativeEvent.pageY - startY.current;
      if (distance > 0) offset.setValue(distance);
    },
    onResponderRelease: ({nativeEvent}) => {
      if (nativeEvent.pageY - startY.current > CLOSING_DRAG) onClose?.();
      settle();
    },
    onResponderTerminate: settle,
  };
  return {offset, handlers};
}

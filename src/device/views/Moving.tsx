import {useEffect, useState, type PropsWithChildren} from 'react';
import {Animated, Easing} from 'react-native';
import type {MovingProps} from './Moving.types';

/** Moves what it holds over and over. The system does it alone: no frame costs the app's own logic anything. */
export function Moving({motion, style, children}: PropsWithChildren<MovingProps>) {
  const [{axis, stops, cycleMs, delayMs = 0}] = useState(motion);
  const [progress] = useState(() => new Animated.Value(0));
  const [offset] = useState(() =>
    progress.interpolate({
      inputRange: stops.map(([part]) => part),
      outputRange: stops.map(([, distance]) => distance),
    }),
  );

  useEffect(() => {
    const cycle = Animated.timing(progress, {
      toValue: 1,
      duration: cycleMs,
      easing: Easing.linear,
      isInteraction: false,
      useNativeDriver: true,
    });
    const cycles = Animated.loop(cycle);
    const timer = setTimeout(() => cycles.start(), delayMs);
    return () => {
      clearTimeout(timer);
      cycles.stop();
    };
  }, [cycleMs, delayMs, progress]);

  const transform = [axis === 'x' ? {translateX: offset} : {translateY: offset}];
  return <Animated.View style={[style, {transform}]}>{children}</Animated.View>;
}

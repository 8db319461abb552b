import {useState, type PropsWithChildren} from 'react';
import {StyleSheet, View, type ViewStyle} from 'react-native';
import type {Motion, MovingProps} from './Moving.types';

/** Style rules of a browser, which the toolkit's types don't know. */
function toStyle({axis, stops, cycleMs, delayMs = 0}: Motion): ViewStyle {
  const move = axis === 'x' ? 'translateX' : 'translateY';
  const rules = {
    animationKeyframes: Object.fromEntries(
      stops.map(([part, offset]) => [`${(100 * part).toFixed(3)}%`, {transform: `${move}(${offset}px)`}]),
    ),
    animationDuration: `${cycleMs}ms`,
    animationDelay: `${delayMs}ms`,
    animationFillMode: 'backwards',
    animationIterationCount: 'infinite',
    animationTimingFunction: 'linear',
  };
  return StyleSheet.create({moving: rules as ViewStyle}).moving;
}

export function Moving({motion, style, children}: PropsWithChildren<MovingProps>) {
  const [moving] = useState(() => toStyle(motion));
  return <View style={[style, moving]}>{children}</View>;
}

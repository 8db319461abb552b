import {createElement, useRef, type ComponentType} from 'react';
import type {GestureResponderEvent, PressableProps} from 'react-native';

const DOUBLE_PRESS_MS = 500;
const DOUBLE_PRESS_REACH = 40;

let first = {control: {}, meaning: '', time: -Infinity, x: 0, y: 0};

const meaningOf = (control: PressableProps) =>
  JSON.stringify([
    control.accessibilityLabel ?? control['aria-label'],
    control.accessibilityState,
    control['aria-expanded'],
    control['aria-checked'],
    control['aria-selected'],
  ]);

/** Whether a press is the second half of a double one, on something else than the first half met. */
function isStray(control: object, meaning: string, {nativeEvent}: GestureResponderEvent): boolean {
  // Not the time of hearing it: the second half waits until all that the first has opened is drawn.
  const {pageX: x, pageY: y, timestamp: time} = nativeEvent;
  const isSecondHalf =
    time - first.time < DOUBLE_PRESS_MS && Math.hypot(x - first.x, y - first.y) < DOUBLE_PRESS_REACH;
  if (isSecondHalf) return control !== first.control || meaning !== first.meaning;
  first = {control, meaning, time, x, y};
  return false;
}

/**
 * Whoever taps 发送 twice would also press 停止生成, which has taken its place. So the second half of a double press
 * counts only for the control that took the first, and only as long as that does what it did. The toolkit's entry
 * hands out a surface that sees to it. Call it before any screen draws.
 */
export function dropStrayPresses(): void {
  const toolkit = require('react-native') as {Pressable: ComponentType<PressableProps>};
  const Original = toolkit.Pressable;
  function Pressable(props: PressableProps) {
    const {onPress} = props;
    const control = useRef({});
    const press = (event: GestureResponderEvent) => {
      if (!isStray(control.current, meaningOf(props), event)) onPress?.(event);
    };
    return createElement(Original, onPress ? {...props, onPress: press} : props);
  }
  Object.defineProperty(toolkit, 'Pressable', {configurable: true, enumerable: true, value: Pressable});
}

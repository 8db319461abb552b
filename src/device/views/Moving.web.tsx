import {useLayoutEffect, useRef, useState, type ComponentRef, type PropsWithChildren} from 'react';
import {View} from 'react-native';
import type {Motion, MovingProps} from './Moving.types';

function start(element: HTMLElement, {axis, stops, cycleMs, delayMs = 0}: Motion): Animation {
  const at = (offset: number) => ({transform: `translate${axis.toUpperCase()}(${offset}px)`});
  const timing = {duration: cycleMs, delay: delayMs, fill: 'backwards', iterations: Infinity} as const;
  // An animation over one pixel, whose easing holds the whole way. Where the easing stands still, in a pause, the
  // browser leaves the element alone; between many key frames it would work out its style anew in every frame.
  const easing = `linear(${stops.map(([part, offset]) => `${offset.toFixed(3)} ${(100 * part).toFixed(3)}%`).join()})`;
  return CSS.supports('animation-timing-function', easing)
    ? element.animate([at(0), at(1)], {...timing, easing})
    : element.animate(
        stops.map(([part, offset]) => ({...at(offset), offset: part})),
        timing,
      );
}

export function Moving({motion: given, style, children}: PropsWithChildren<MovingProps>) {
  const box = useRef<ComponentRef<typeof View>>(null);
  const [motion] = useState(given);
  useLayoutEffect(() => {
    const animation = start(box.current as unknown as HTMLElement, motion);
    return () => animation.cancel();
  }, [motion]);
  return (
    <View ref={box} style={style}>
      {children}
    </View>
  );
}

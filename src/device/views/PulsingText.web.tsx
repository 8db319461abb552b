import {useEffect, useRef, type ComponentRef} from 'react';
import {Text} from 'react-native';
import type {PulsingTextProps} from './PulsingText.types';

/** The browser animates it by itself: no frame costs any script. */
export function PulsingText({pulse, isPulsing, style, ...text}: PulsingTextProps) {
  const {from, to, durationMs: duration} = pulse;
  const line = useRef<ComponentRef<typeof Text>>(null);
  useEffect(() => {
    if (!isPulsing) return;
    const breath = (line.current as unknown as HTMLElement).animate(
      {opacity: [from, to], easing: 'ease-in-out'},
      {duration, direction: 'alternate', iterations: Infinity},
    );
    return () => breath.cancel();
  }, [isPulsing, from, to, duration]);
  return <Text {...text} ref={line} style={[style, {opacity: from}]} />;
}

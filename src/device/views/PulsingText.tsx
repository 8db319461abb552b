import {useEffect, useState} from 'react';
import {Animated} from 'react-native';
import type {PulsingTextProps} from './PulsingText.types';

/** A text that breathes while something is under way. */
export function PulsingText({pulse, isPulsing, style, ...text}: PulsingTextProps) {
  const [opacity] = useState(() => new Animated.Value(pulse.from));
  useEffect(() => {
    if (!isPulsing) return;
    const {from, to, durationMs} = pulse;
    const fadeTo = (toValue: number) =>
      Animated.timing(opacity, {toValue, duration: durationMs, useNativeDriver: true});
    const breath = Animated.loop(Animated.sequence([fadeTo(to), fadeTo(from)]));
    breath.start();
    return () => {
      breath.stop();
      opacity.setValue(from);
    };
  }, [isPulsing, opacity, pulse]);
  return <Animated.Text {...text} style={[style, {opacity}]} />;
}

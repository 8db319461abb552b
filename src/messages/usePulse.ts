import {useEffect, useState} from 'react';
import {Animated} from 'react-native';
import {HAS_NATIVE_ANIMATIONS} from '@/device/system';

interface Pulse {
  /** The opacity at rest. */
  from: number;
  to: number;
  /** Each way. */
  durationMs: number;
}

/** An opacity that breathes while something is under way. */
export function usePulse(isRunning: boolean, {from, to, durationMs}: Pulse): Animated.Value {
  const [opacity] = useState(() => new Animated.Value(from));
  useEffect(() => {
    if (!isRunning) return;
    const fadeTo = (toValue: number) =>
      Animated.timing(opacity, {toValue, duration: durationMs, useNativeDriver: HAS_NATIVE_ANIMATIONS});
    const pulse = Animated.loop(Animated.sequence([fadeTo(to), fadeTo(from)]));
    pulse.start();
    return () => {
      pulse.stop();
      opacity.setValue(from);
    };
  }, [isRunning, opacity, from, to, durationMs]);
  return opacity;
}

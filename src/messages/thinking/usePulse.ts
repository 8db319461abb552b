import {useEffect, useState} from 'react';
import {Animated} from 'react-native';
import {getRuntimeSystemName} from '@/device/system';

const DIM = 0.3;
const PULSE_MS = 800;
const useNativeDriver = getRuntimeSystemName() !== 'web';

/** An opacity that breathes while the assistant works. */
export function usePulse(isRunning: boolean): Animated.Value {
  const [opacity] = useState(() => new Animated.Value(DIM));
  useEffect(() => {
    if (!isRunning) return;
    const to = (toValue: number) => Animated.timing(opacity, {toValue, duration: PULSE_MS, useNativeDriver});
    const pulse = Animated.loop(Animated.sequence([to(1), to(DIM)]));
    pulse.start();
    return () => {
      pulse.stop();
      opacity.setValue(DIM);
    };
  }, [isRunning, opacity]);
  return opacity;
}

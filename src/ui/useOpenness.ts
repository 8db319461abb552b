import {useEffect, useEffectEvent, useState} from 'react';
import {Animated} from 'react-native';
import {wantsLessMotion} from '@/device/lessMotion';
import {HAS_NATIVE_ANIMATIONS} from '@/device/system';

interface Motion {
  /** Without it the thing springs open. */
  openMs?: number;
  closeMs: number;
  /** Leaves the motion to the native side, which can animate no width, and no view that a finger moves too. */
  isNative?: boolean;
  /** What is open from the beginning does not move in. */
  isStill?: boolean;
  onClosed?: () => void;
}

const SPRING = {tension: 65, friction: 11, overshootClamping: true};

/** Runs from 0 to 1 as something opens and back as it closes; it stays present until it is gone. */
export function useOpenness(
  isOpen: boolean,
  {openMs, closeMs, isNative = false, isStill = false, onClosed}: Motion,
) {
  const [openness] = useState(() => new Animated.Value(isStill && isOpen ? 1 : 0));
  const [isPresent, setIsPresent] = useState(isOpen);
  if (isOpen && !isPresent) setIsPresent(true);

  const leave = useEffectEvent(() => {
    setIsPresent(false);
    onClosed?.();
  });
  useEffect(() => {
    if (!isPresent) return;
    const target = {toValue: Number(isOpen), useNativeDriver: isNative && HAS_NATIVE_ANIMATIONS};
    const duration = wantsLessMotion() ? 0 : isOpen ? openMs : closeMs;
    const move =
      duration === undefined
        ? Animated.spring(openness, {...target, ...SPRING})
        : Animated.timing(openness, {...target, duration});
    move.start(({finished}) => finished && !isOpen && leave());
    return () => move.stop();
  }, [isOpen, isPresent, openness, openMs, closeMs, isNative]);

  return {openness, isPresent};
}

import {useEffect, useEffectEvent, useState} from 'react';
import {Animated} from 'react-native';

interface Motion {
  /** Without it the thing springs open. */
  openMs?: number;
  closeMs: number;
  onClosed?: () => void;
}

const SPRING = {tension: 65, friction: 11, overshootClamping: true};

/** Runs from 0 to 1 as something opens and back as it closes; it stays present until it is gone. */
export function useOpenness(isOpen: boolean, {openMs, closeMs, onClosed}: Motion) {
  const [openness] = useState(() => new Animated.Value(0));
  const [isPresent, setIsPresent] = useState(isOpen);
  if (isOpen && !isPresent) setIsPresent(true);

  const leave = useEffectEvent(() => {
    setIsPresent(false);
    onClosed?.();
  });
  useEffect(() => {
    if (!isPresent) return;
    // The native side can animate no width, and nothing that a finger moves too.
    const target = {toValue: Number(isOpen), useNativeDriver: false};
    const duration = isOpen ? openMs : closeMs;
    const move =
      duration === undefined
        ? Animated.spring(openness, {...target, ...SPRING})
        : Animated.timing(openness, {...target, duration});
    move.start(({finished}) => finished && !isOpen && leave());
    return () => move.stop();
  }, [isOpen, isPresent, openness, openMs, closeMs]);

  return {openness, isPresent};
}

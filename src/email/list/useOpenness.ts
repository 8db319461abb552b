import {useEffect, useEffectEvent, useState} from 'react';
import {Animated} from 'react-native';

/** Runs from 0 to 1 as something opens and back as it closes; it stays present until it is gone. */
export function useOpenness(isOpen: boolean, openMs: number, closeMs: number, onClosed?: () => void) {
  const [openness] = useState(() => new Animated.Value(0));
  const [isPresent, setIsPresent] = useState(isOpen);
  if (isOpen && !isPresent) setIsPresent(true);

  const leave = useEffectEvent(() => {
    setIsPresent(false);
    onClosed?.();
  });
  useEffect(() => {
    if (!isPresent) return;
    const move = Animated.timing(openness, {
      toValue: Number(isOpen),
      duration: isOpen ? openMs : closeMs,
      useNativeDriver: false,
    });
    move.start(({finished}) => finished && !isOpen && leave());
    return () => move.stop();
  }, [isOpen, isPresent, openness, openMs, closeMs]);

  return {openness, isPresent};
}

import {useEffect, useState} from 'react';

/**
 * Whether a component has been painted. What waits for it comes a frame later than what the user is there for, which
 * so shows sooner by all that the rest takes. `isAlready` where nothing has to be waited for.
 */
export function useIsPainted(isAlready = false): boolean {
  const [isPainted, setIsPainted] = useState(isAlready);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    // Effects of a press run before its frame, and a frame is painted after its callbacks.
    const frame = requestAnimationFrame(() => (timer = setTimeout(() => setIsPainted(true))));
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, []);
  return isPainted;
}

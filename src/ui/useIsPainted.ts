import {useEffect, useState} from 'react';

/**
 * False until a component has been painted once. A screen that leaves out its lesser parts until then shows a frame
 * sooner what the user came for. `isAlready` where nothing has to be waited for.
 */
export function useIsPainted(isAlready = false): boolean {
  const [isPainted, setIsPainted] = useState(isAlready);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    // Effects and a frame's callbacks may run before the paint; a timer that is set in such a callback runs after it.
    const frame = requestAnimationFrame(() => (timer = setTimeout(() => setIsPainted(true))));
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, []);
  return isPainted;
}

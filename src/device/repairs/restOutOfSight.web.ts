import {useLayoutEffect, useRef, type RefObject} from 'react';
import type {HostInstance} from 'react-native';

/**
 * Spares the browser the layout and the painting of a finished part of a long text while it is out of sight.
 *
 * The part's height is noted from the moment it is finished, so that nothing jumps. It rests only once it is far
 * from the growing end: most likely it is out of sight by then, and the change needs no frame of its own.
 */
export function useRestOutOfSight(box: RefObject<HostInstance | null>, isFinished: boolean, isFar: boolean) {
  const wasFinished = useRef(false);
  useLayoutEffect(() => {
    const {style} = box.current as unknown as HTMLElement;
    const isHeightKnown = wasFinished.current;
    wasFinished.current = isFinished;
    if (isFinished) style.setProperty('contain-intrinsic-height', 'auto 800px');
    if (!isFar) return;

    const rest = () => style.setProperty('content-visibility', 'auto');
    let frame = 0;
    if (isHeightKnown) rest();
    else frame = requestAnimationFrame(() => (frame = requestAnimationFrame(rest)));
    return () => {
      cancelAnimationFrame(frame);
      style.removeProperty('content-visibility');
    };
  }, [box, isFinished, isFar]);
}

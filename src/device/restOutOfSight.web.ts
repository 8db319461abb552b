import {useEffect, type RefObject} from 'react';
import type {HostInstance} from 'react-native';

/**
 * Spares the browser the layout and the painting of a finished part of a long text while it is out of sight.
 * It begins only when the part has been laid out once: its height is known from then on, and nothing jumps.
 */
export function useRestOutOfSight(box: RefObject<HostInstance | null>, isFinished: boolean): void {
  useEffect(() => {
    if (!isFinished || !(box.current instanceof HTMLElement)) return;
    const {style} = box.current;
    style.containIntrinsicHeight = 'auto 800px';
    let frame = requestAnimationFrame(() => {
      frame = requestAnimationFrame(() => {
        style.contentVisibility = 'auto';
      });
    });
    return () => {
      cancelAnimationFrame(frame);
      style.contentVisibility = '';
    };
  }, [box, isFinished]);
}

import type {HostInstance} from 'react-native';

/**
 * Spares the browser the layout and the painting of a finished part of a long text while it is out of sight.
 * It begins only when the part has been laid out once: its height is known from then on, and nothing jumps.
 * Gives the function that ends it.
 */
export function restOutOfSight(box: HostInstance | null): () => void {
  if (!(box instanceof HTMLElement)) return () => undefined;
  const {style} = box;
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
}

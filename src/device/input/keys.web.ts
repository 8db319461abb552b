import {useEffect, useEffectEvent, type KeyboardEvent as ViewKeyEvent} from 'react';
import {wasForInputMethod} from './composedKey.web';

const layers: (() => void)[] = [];

// At the key's release and before the dialogs, which close at the same event and would seem gone already.
function closeTopLayer(event: KeyboardEvent) {
  if (event.key !== 'Escape' || wasForInputMethod(event)) return;
  if (!document.querySelector('[aria-modal="true"]')) layers.at(-1)?.();
}

/** Lets Escape close something that is no dialog: the one that became active last, unless a dialog lies over it. */
export function useEscape(isActive: boolean, onEscape: () => void): void {
  const close = useEffectEvent(onEscape);
  useEffect(() => {
    if (!isActive) return;
    const layer = () => close();
    layers.push(layer);
    window.addEventListener('keyup', closeTopLayer, true);
    return () => {
      layers.splice(layers.indexOf(layer), 1);
      if (layers.length === 0) window.removeEventListener('keyup', closeTopLayer, true);
    };
  }, [isActive]);
}

export const onArrowKeys = (onStep: (direction: -1 | 1) => void): object => ({
  onKeyDown(event: ViewKeyEvent) {
    if (event.key !== 'ArrowLeft' && event.key !== 'ArrowRight') return;
    event.preventDefault();
    onStep(event.key === 'ArrowLeft' ? -1 : 1);
  },
});

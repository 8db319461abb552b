import type {KeyboardEvent as ViewKeyEvent} from 'react';
import {useStep} from './steps.web';

/** Lets Escape close something that the back button leaves alone. */
export const useEscape = (isActive: boolean, onEscape: () => void): void =>
  useStep(onEscape, isActive, false);

export const onArrowKeys = (onStep: (direction: -1 | 1) => void): object => ({
  onKeyDown(event: ViewKeyEvent) {
    if (event.key !== 'ArrowLeft' && event.key !== 'ArrowRight') return;
    event.preventDefault();
    onStep(event.key === 'ArrowLeft' ? -1 : 1);
  },
});

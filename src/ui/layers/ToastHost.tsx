import type {ComponentType} from 'react';
import {Toasts} from './Toasts';

/**
 * Where toasts appear: at the top of the layer that it is mounted in. A toast goes to the host mounted last,
 * so every layer over the screen brings its own, or the layer would cover it.
 */
export const ToastHost: ComponentType = Toasts;

/** Only a browser has to fetch what draws them. */
export const preloadToasts = (): void => {};

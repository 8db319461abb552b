import type {RefObject} from 'react';

/** A list of the toolkit, as far as a browser needs it to find the list's element. */
export type ListHandle = RefObject<{getScrollableNode?: () => unknown} | null>;

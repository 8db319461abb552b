import {createStore, useStore} from 'zustand';
import {currentScreen} from '../responsive';
import {isCompactScreen, useIsCompact} from '../useIsCompact';

let layers = 0;
/** Held from the first layer that comes over the page until the last has gone. */
const held = createStore<{isCompact?: boolean}>(() => ({}));

/** Tells that a layer lies over the page, until the returned function is called. */
export function coverPage(): () => void {
  if (++layers === 1) held.setState({isCompact: isCompactScreen(currentScreen())});
  return () => void (--layers === 0 && held.setState({isCompact: undefined}));
}

/** A layer that comes unasked would lie over what the user is doing there. */
export const isPageCovered = (): boolean => layers > 0;

/**
 * Whether the page shows one screen at a time. A dialog would go with the arrangement that it was opened in, and what
 * is typed there with it: so that outlasts the dialog, whatever width the window gets.
 */
export function useIsPageCompact(): boolean {
  const isCompact = useIsCompact();
  return useStore(held, page => page.isCompact ?? isCompact);
}

import {useState} from 'react';
import {createStore, useStore} from 'zustand';
import {useIsCompact} from '../useIsCompact';

const layers = createStore(() => ({count: 0}));

/** Tells that a layer lies over the page, until the returned function is called. */
export function coverPage(): () => void {
  const add = (more: number) => layers.setState(({count}) => ({count: count + more}));
  add(1);
  return () => add(-1);
}

/**
 * Whether the page shows one screen at a time. A dialog would go with the arrangement that it was opened in, and what
 * is typed there with it: so that outlasts the dialog, whatever width the window gets.
 */
export function useIsPageCompact(): boolean {
  const isCompact = useIsCompact();
  const [shown, setShown] = useState(isCompact);
  const mayChange = useStore(layers, ({count}) => count === 0 || shown === isCompact);
  if (mayChange && shown !== isCompact) setShown(isCompact);
  return shown;
}

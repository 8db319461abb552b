import {useContext, useSyncExternalStore, type Context} from 'react';
import type {StoreApi} from 'zustand';

/**
 * Makes the accessor of a store that a provider hands down.
 * With a selector the caller is drawn again only when the selected value changes.
 */
export function createAccessor<S>(context: Context<StoreApi<S> | null>, outsideMessage: string) {
  function useAccessor(): S;
  function useAccessor<T>(select: (state: S) => T): T;
  function useAccessor(select: (state: S) => unknown = state => state) {
    const store = useContext(context);
    if (!store) throw new Error(outsideMessage);
    // Straight from React: a row of a list reads some forty values, and every further hook counts forty times.
    return useSyncExternalStore(store.subscribe, () => select(store.getState()));
  }
  return useAccessor;
}

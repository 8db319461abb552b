import {useContext, useSyncExternalStore, type Context} from 'react';
import type {StoreApi} from 'zustand';

/**
 * Makes the hook that gives a provider's store itself. An action reads from it what holds at its moment, so its
 * caller has nothing to follow: in the rows of a long list that is most of what an accessor would cost.
 */
export function createStoreAccessor<S>(context: Context<StoreApi<S> | null>, outsideMessage: string) {
  return function useStore(): StoreApi<S> {
    const store = useContext(context);
    if (!store) throw new Error(outsideMessage);
    return store;
  };
}

/**
 * Makes the accessor of a store that a provider hands down.
 * With a selector the caller is drawn again only when the selected value changes.
 */
export function createAccessor<S>(context: Context<StoreApi<S> | null>, outsideMessage: string) {
  const useStore = createStoreAccessor(context, outsideMessage);
  function useAccessor(): S;
  function useAccessor<T>(select: (state: S) => T): T;
  function useAccessor(select: (state: S) => unknown = state => state) {
    const store = useStore();
    // Straight from React: a row of a list reads many values, and every further hook counts as often.
    return useSyncExternalStore(store.subscribe, () => select(store.getState()));
  }
  return useAccessor;
}

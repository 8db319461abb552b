import {createStore, type StoreApi} from 'zustand';
import {NAVIGATION_ROUTES} from '@/core/constants';
import type {SimpleNavigation} from '../simpleNavigation';
import {normalizeWebRoutePath} from './pagePath';
import type {SimpleRouter} from './SimpleRouter';

// "/" has no page of its own. From the sign-in the guard leads on whoever has a session.
const pastHome = (target: string) => target.replace(/^\/(?=$|\?)/, NAVIGATION_ROUTES.LOGIN);

/** What `useSimpleNavigation` gives under this router. It follows the router for as long as that lives. */
export function createNavigationStore(router: SimpleRouter): StoreApi<SimpleNavigation> {
  const readPath = () => normalizeWebRoutePath(router.getCurrentRoute());
  const store = createStore<SimpleNavigation>(() => ({
    navigate: (target, options) => router.navigate(pastHome(target), options),
    goBack: () => router.goBack(),
    canGoBack: () => router.canGoBack(),
    getCurrentRoute: () => router.getCurrentRoute(),
    getCurrentParams: () => router.getCurrentParams(),
    isCurrentRoute: route => router.isCurrentRoute(route),
    setAdapter: adapter => router.setAdapter(adapter),
    isReady: true,
    currentRoutePath: readPath(),
  }));
  router.addListener(() => {
    const currentRoutePath = readPath();
    if (currentRoutePath === store.getState().currentRoutePath) return;
    console.log('[useSimpleNavigation] Route changed via router listener:', currentRoutePath);
    store.setState({currentRoutePath});
  });
  return store;
}

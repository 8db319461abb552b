import type {NavigationProp, NavigationState, ParamListBase} from '@react-navigation/native';
import {useContext, useMemo} from 'react';
import {HOME_TABS, type MobileRouteName, type MobileTabName, type RootRouteName} from './mobileRoutes';
import {NavigationContainerRefContext, NavigationContext} from './navigatorContexts';

type RouteParams = Readonly<Record<string, unknown>>;

/** What a screen of the phone moves with. Every route screen hands its own to the page it shows. */
export interface MobileNavigation {
  /**
   * Returns to the open entry of that name and closes those above it, else opens a new one.
   * A name that this stack lacks is looked for outward, then opened in its home tab or found in another one.
   */
  navigate(name: MobileRouteName | RootRouteName, params?: RouteParams): void;
  /** Brings a tab to the front, and a screen of it if one is named. */
  navigate(tab: MobileTabName, target?: {screen: MobileRouteName; params?: RouteParams}): void;
  goBack(): void;
  canGoBack(): boolean;
  /** Replaces the whole history of the nearest navigator that knows all these routes. */
  reset(state: {index: number; routes: {name: MobileRouteName | RootRouteName}[]}): void;
  /**
   * Tells when the screen becomes the visible one, when it is no longer it, and when it goes for good.
   * The result ends the subscription.
   */
  addListener(event: 'focus' | 'blur' | 'beforeRemove', listener: () => void): () => void;
}

/** Gives a navigator's own handle the app's rules of moving. */
export function toMobileNavigation(
  navigation: Omit<NavigationProp<ParamListBase>, 'getState'> & {getState(): NavigationState | undefined},
): MobileNavigation {
  const hasTab = (tab: string) => navigation.getParent()?.getState().routeNames.includes(tab);
  /** Neither here nor further out. */
  function lacks(name: string): boolean {
    const names = navigation.getState()?.routeNames;
    const root = navigation.getParent()?.getParent()?.getState();
    return names?.includes(name) === false && !root?.routeNames.includes(name);
  }
  return {
    navigate(name: string, params?: RouteParams) {
      const homeTab = HOME_TABS.get(name);
      // With the tab's list beneath it, also where that tab has never been seen.
      if (homeTab && lacks(name) && hasTab(homeTab))
        return navigation.navigate(homeTab, {screen: name, params, pop: true, initial: false}, {pop: true});
      // The toolkit opens a second entry unless it is told to return to the first,
      // and a nested target needs to be told on its own.
      const nested = typeof params?.screen === 'string';
      navigation.navigate(name, nested ? {...params, pop: true} : params, {pop: true});
    },
    goBack: () => navigation.goBack(),
    canGoBack: () => navigation.canGoBack(),
    reset: state => navigation.reset(state),
    addListener: (event, listener) => navigation.addListener(event, listener),
  };
}

/** The handle of the screen around the caller, for components that are given none. */
export function useMobileNavigation(): MobileNavigation {
  const container = useContext(NavigationContainerRefContext);
  const navigation = useContext(NavigationContext) ?? container;
  if (!navigation) throw new Error('useMobileNavigation must be used within a NavigationContainer');
  return useMemo(() => toMobileNavigation(navigation), [navigation]);
}

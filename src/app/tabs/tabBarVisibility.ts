import type {NavigationState, PartialState, Route} from '@react-navigation/native';
import {MOBILE_ROUTES} from '@/navigation/mobileRoutes';

type NestedState = NavigationState | PartialState<NavigationState>;
export type RouteWithState = Pick<Route<string>, 'name' | 'params'> & {state?: NestedState};

const LIST_ROUTES: Readonly<Record<string, string>> = {
  ChatTab: MOBILE_ROUTES.CHAT.LIST,
  EmailTab: MOBILE_ROUTES.EMAIL.LIST,
  FileTab: MOBILE_ROUTES.FILE.LIST,
  CustomerTab: MOBILE_ROUTES.CUSTOMER.LIST,
  AliTmTab: MOBILE_ROUTES.ALI.LIST,
  ProfileTab: MOBILE_ROUTES.PROFILE.LIST,
};

/** The list screen that a tab opens on. */
export function getDefaultListName(tab: string): string | undefined {
  return LIST_ROUTES[tab];
}

/** What is open below a route, or is to be opened there with its first display. */
function nestedState({state, params}: RouteWithState): NestedState | undefined {
  const target = params as {state?: NestedState; screen?: string} | undefined;
  return state ?? target?.state ?? (target?.screen ? {index: 0, routes: [{name: target.screen}]} : undefined);
}

/** The name of the innermost screen in front below a route. */
export function getDeepestRouteName(route: RouteWithState): string {
  let deepest = route;
  for (;;) {
    const state = nestedState(deepest);
    const next = state?.index === undefined ? undefined : state.routes[state.index];
    if (!next) return deepest.name;
    deepest = next as RouteWithState;
  }
}

/** The bar stands under the lists only, so it never covers a detail. */
export function shouldShowTabBar(tab: RouteWithState): boolean {
  const deepest = getDeepestRouteName(tab);
  // A stack that has not reported yet shows its list.
  const name = deepest === tab.name ? (getDefaultListName(tab.name) ?? deepest) : deepest;
  if (name === MOBILE_ROUTES.CUSTOMER.CHAT_CARD_LIST) return false;
  return name.endsWith('List') || name === MOBILE_ROUTES.PROFILE.LIST;
}

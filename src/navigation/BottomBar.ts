import {createContext, createElement, useContext, type ComponentType} from 'react';

/** Filled by the web root. The phone has the tab bar of its navigator, and leaves it empty. */
export const BottomBarContext = createContext<ComponentType<{currentRoute: string}> | null>(null);

/** Where a list screen has the tabs of a narrow browser lie over its lower edge. */
export function BottomBar({route}: {route: string}) {
  const bar = useContext(BottomBarContext);
  return bar && createElement(bar, {currentRoute: route});
}

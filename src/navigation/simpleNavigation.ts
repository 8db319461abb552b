import {createContext} from 'react';
import {createStore, type StoreApi} from 'zustand';
import {createAccessor} from '@/core/accessor';
import type {RouteParams, SimpleNavigateOptions, SimpleNavigationAdapter} from './router/types';

/** Moves by web path, for code that the builds share. */
export interface SimpleNavigation {
  navigate(target: string, options?: SimpleNavigateOptions): void;
  goBack(): void;
  canGoBack(): boolean;
  getCurrentRoute(): string;
  getCurrentParams(): RouteParams;
  isCurrentRoute(route: string): boolean;
  setAdapter(adapter: SimpleNavigationAdapter): void;
  isReady: boolean;
  currentRoutePath: string;
}

// The phone has no path router: its screens move with the navigator of their stack.
export const NO_ROUTER_WARNING = 'Router not initialized';

const warnWithoutRouter = () => console.warn(NO_ROUTER_WARNING);

const withoutRouter = createStore<SimpleNavigation>(() => ({
  navigate: warnWithoutRouter,
  goBack: warnWithoutRouter,
  canGoBack: () => false,
  getCurrentRoute: () => '',
  getCurrentParams: () => ({}),
  isCurrentRoute: () => false,
  setAdapter: () => {},
  isReady: false,
  currentRoutePath: '',
}));

export const SimpleNavigationContext = createContext<StoreApi<SimpleNavigation> | null>(withoutRouter);

/** Who picks an operation, `useSimpleNavigation(router => router.navigate)`, is not drawn again by a move. */
export const useSimpleNavigation = createAccessor(
  SimpleNavigationContext,
  'useSimpleNavigation has no router',
);

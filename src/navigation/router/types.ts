import type {ComponentType} from 'react';

export type RouteParams = Readonly<Record<string, string>>;

export interface SimpleNavigateOptions {
  params?: RouteParams;
  /** Takes the place of the current entry of the history. */
  replace?: boolean;
  /** The history starts again with this move. Goes before `replace`. */
  reset?: boolean;
  /** Something was opened on the page: a new entry of the history, though the address may stay as it is. */
  isStep?: boolean;
}

export interface SimpleRouteEntry {
  name: string;
  path: string;
  component: ComponentType;
  requiresAuth: boolean;
  title: string;
}

export interface SimpleRouteConfig {
  routes: SimpleRouteEntry[];
  initialRoute?: string;
  /** The page for an address that no route has. */
  fallbackRoute?: string;
}

export interface SimpleRouterState {
  currentRoute: string;
  currentParams: RouteParams;
  history: string[];
  /** -1 while the history is empty. */
  index: number;
}

/** Makes the router's moves visible, and knows where the app stands. */
export interface SimpleNavigationAdapter {
  navigate(target: string, options?: SimpleNavigateOptions): void;
  goBack(): void;
  canGoBack(): boolean;
  getCurrentRoute(): string;
  getCurrentParams(): RouteParams;
  isCurrentRoute(route: string): boolean;
  /** Tells of moves that happen outside `navigate`, such as the browser's Back. The result ends the telling. */
  watchOutsideMoves?(listener: () => void): () => void;
}

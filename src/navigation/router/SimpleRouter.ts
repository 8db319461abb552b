import {getNormalizedWebPathFromWindow, hasHostingPage} from './pagePath';
import {RouteHistory} from './RouteHistory';
import type {
  RouteParams,
  SimpleNavigateOptions,
  SimpleNavigationAdapter,
  SimpleRouteConfig,
  SimpleRouteEntry,
  SimpleRouterState,
} from './types';

/** Knows the routes, hands each move to its adapter and tells its listeners afterwards. */
export class SimpleRouter {
  /** Each entry under its name and under its path. */
  private readonly routes = new Map<string, SimpleRouteEntry>();
  private readonly listeners = new Set<() => void>();
  private readonly history = new RouteHistory();
  private currentRoute: string;
  private currentParams: RouteParams = {};
  private adapter?: SimpleNavigationAdapter;
  private stopWatchingAdapter?: () => void;

  constructor({routes, initialRoute}: SimpleRouteConfig) {
    this.initializeRoutes(routes);
    this.currentRoute = initialRoute || routes[0]?.path || '/';
  }

  initializeRoutes(entries: readonly SimpleRouteEntry[]): void {
    for (const entry of entries) this.routes.set(entry.name, entry).set(entry.path, entry);
  }

  setAdapter(adapter: SimpleNavigationAdapter): void {
    this.stopWatchingAdapter?.();
    this.adapter = adapter;
    this.stopWatchingAdapter = adapter.watchOutsideMoves?.(() => {
      this.currentRoute = this.normalizeRouteLookupKey(adapter.getCurrentRoute());
      this.notifyListeners();
    });
  }

  addListener(listener: () => void): () => void {
    this.listeners.add(listener);
    return () => void this.listeners.delete(listener);
  }

  notifyListeners(): void {
    // A listener may add or remove others: the added wait for the next move, the removed hear no more.
    for (const listener of Array.from(this.listeners)) if (this.listeners.has(listener)) listener();
  }

  getRouteConfig(key: string): SimpleRouteEntry | undefined {
    return this.routes.get(key) ?? this.routes.get(this.normalizeRouteLookupKey(key));
  }

  normalizeRouteLookupKey(key: string): string {
    return key.startsWith('/') ? key.replace(/[?#].*/s, '') : key;
  }

  getAllRoutes(): SimpleRouteEntry[] {
    return [...new Set(this.routes.values())];
  }

  hasRoute(key: string): boolean {
    return this.routes.has(key);
  }

  requiresAuth(key: string): boolean {
    return this.routes.get(key)?.requiresAuth ?? true;
  }

  getPublicRoutes(): string[] {
    return this.getAllRoutes().flatMap(entry => (entry.requiresAuth ? [] : [entry.path]));
  }

  /** The target is a path, with or without a query, or the name of a route. */
  navigate(target: string, options: SimpleNavigateOptions = {}): void {
    const entry = this.getRouteConfig(target);
    if (!entry) {
      // Without the query: warnings leave the device.
      console.warn(`Route ${this.normalizeRouteLookupKey(target)} not found`);
      return;
    }
    this.currentRoute = entry.path;
    this.currentParams = options.params ?? {};
    this.history.record(entry.path, options);
    this.adapter?.navigate(target === entry.name ? entry.path : target, options);
    this.notifyListeners();
  }

  goBack(): void {
    if (!this.canGoBack()) return;
    // After a reload the adapter's history reaches further back than ours.
    this.currentRoute = this.history.stepBack() ?? this.currentRoute;
    this.currentParams = {};
    this.adapter?.goBack();
    this.notifyListeners();
  }

  canGoBack(): boolean {
    return this.adapter ? this.adapter.canGoBack() : this.history.index > 0;
  }

  getCurrentRoute(): string {
    if (this.adapter) return this.adapter.getCurrentRoute();
    return hasHostingPage() ? getNormalizedWebPathFromWindow() : this.currentRoute;
  }

  getCurrentParams(): RouteParams {
    return this.adapter ? this.adapter.getCurrentParams() : this.currentParams;
  }

  isCurrentRoute(key: string): boolean {
    const entry = this.getRouteConfig(key);
    return entry !== undefined && [entry.path, key].includes(this.getCurrentRoute());
  }

  getState(): SimpleRouterState {
    return {
      currentRoute: this.currentRoute,
      currentParams: {...this.currentParams},
      history: [...this.history.entries],
      index: this.history.index,
    };
  }

  getRouteNameByPath(key: string): string | undefined {
    return this.routes.get(key)?.name;
  }
}

let globalRouter: SimpleRouter | null = null;

/** The phone never has one. For code around the app. */
export const getGlobalRouter = (): SimpleRouter | null => globalRouter;

/** For code around the app. */
export function setGlobalRouter(router: SimpleRouter | null): void {
  globalRouter = router;
}

/** Makes a router, which becomes the global one. */
export function createSimpleRouter(config: SimpleRouteConfig): SimpleRouter {
  return (globalRouter = new SimpleRouter(config));
}

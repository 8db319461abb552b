import {ROUTES} from '@/core/constants';
import {RouteHistory} from '@/navigation/router/RouteHistory';
import type {RouteParams, SimpleNavigateOptions, SimpleNavigationAdapter} from '@/navigation/router/types';

/** A history in memory, for a router that has no address to write into. */
export class SimpleMobileAdapter implements SimpleNavigationAdapter {
  private currentRoute: string = ROUTES.LOGIN;
  private currentParams: RouteParams = {};
  private readonly history = new RouteHistory([ROUTES.LOGIN]);

  navigate(target: string, options: SimpleNavigateOptions = {}): void {
    console.log('SimpleMobileAdapter: navigate', target, options);
    this.currentRoute = target;
    this.currentParams = options.params ?? {};
    this.history.record(target, options);
    this.notifyRouteChange();
  }

  goBack(): void {
    const route = this.history.stepBack();
    if (route === undefined) return;
    this.currentRoute = route;
    this.currentParams = {};
    this.notifyRouteChange();
  }

  canGoBack(): boolean {
    return this.history.index > 0;
  }

  getCurrentRoute(): string {
    return this.currentRoute;
  }

  getCurrentParams(): RouteParams {
    return this.currentParams;
  }

  isCurrentRoute(route: string): boolean {
    return this.currentRoute === route;
  }

  notifyRouteChange(): void {
    console.log('🔍 Route changed to:', this.currentRoute);
    console.log(' Route history:', this.history.entries);
  }
}

/** For code around the app. */
export const createSimpleMobileAdapter = (): SimpleMobileAdapter => new SimpleMobileAdapter();

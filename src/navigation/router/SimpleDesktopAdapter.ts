import {PageAdapter} from './PageAdapter';
import {hasHostingPage, parseWebHashRoute, withoutDrivePrefix} from './pagePath';

/** Writes routes into the address of the desktop shell's window, each just as it is given. */
export class SimpleDesktopAdapter extends PageAdapter {
  constructor() {
    super('[SimpleDesktopAdapter]');
  }

  getRouteFromHash(): string {
    return parseWebHashRoute();
  }

  getCurrentRoute(): string {
    return hasHostingPage() ? this.getRouteFromHash() || window.location.pathname : this.currentRoute;
  }

  isCurrentRoute(route: string): boolean {
    return this.getCurrentRoute() === route;
  }

  protected pathAddressOf(target: string): string {
    return target;
  }

  protected fragmentOf(target: string): string {
    return withoutDrivePrefix(target);
  }
}

export const createSimpleDesktopAdapter = (): SimpleDesktopAdapter => new SimpleDesktopAdapter();

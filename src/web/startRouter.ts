import {NAVIGATION_ROUTES} from '@/core/constants';
import {isDesktopShell} from '@/core/platform';
import {getNormalizedWebPathFromWindow, isHashMode} from '@/navigation/router/pagePath';
import {createSimpleDesktopAdapter} from '@/navigation/router/SimpleDesktopAdapter';
import {createSimpleRouter, type SimpleRouter} from '@/navigation/router/SimpleRouter';
import {createSimpleWebAdapter} from '@/navigation/router/SimpleWebAdapter';
import {createSimpleRouteConfigByPlatform} from './routes/routeConfigs';

/** The site's own address and the desktop shell's file have no page: they stand for the sign-in. */
function leaveHome(): void {
  const {search, hash, protocol} = window.location;
  const isHome =
    getNormalizedWebPathFromWindow() === NAVIGATION_ROUTES.HOME || (protocol === 'file:' && !hash);
  if (!isHome) return;
  // Not a move of the router, which would drop a session that stands behind the "#".
  const {LOGIN} = NAVIGATION_ROUTES;
  window.history.replaceState(null, '', isHashMode() ? `#${LOGIN}${hash.slice(2)}` : LOGIN + search + hash);
}

/** "/chat/" is what some programs make of "/chat". */
function dropEndSlash(): void {
  const {pathname, search, hash} = window.location;
  const path = pathname.replace(/\/+$/, '') || '/';
  if (!isHashMode() && path !== pathname) {
    window.history.replaceState(window.history.state, '', path + search + hash);
  }
}

/** Makes the global router, standing at the page's address. */
export function startRouter(): SimpleRouter {
  dropEndSlash();
  leaveHome();
  const router = createSimpleRouter(createSimpleRouteConfigByPlatform(isDesktopShell() ? 'desktop' : 'web'));
  router.setAdapter(isDesktopShell() ? createSimpleDesktopAdapter() : createSimpleWebAdapter());
  return router;
}

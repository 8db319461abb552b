/** The path router and all that goes with it, under one entry. It names every page, so the phone never loads it. */
export {AUTH_CONFIG, DEFAULT_CONFIG, NAVIGATION_ROUTES, ROUTE_NAMES} from '@/core/constants';
export {createNavigationStore} from '@/navigation/router/navigationStore';
export * from '@/navigation/router/SimpleDesktopAdapter';
export * from './SimpleMobileAdapter';
export * from '@/navigation/router/SimpleRouter';
export * from '@/navigation/router/SimpleWebAdapter';
export {SimpleRouter as RouterManager} from '@/navigation/router/SimpleRouter';
export {
  useSimpleNavigation,
  useSimpleNavigation as useCrossPlatformNavigation,
} from '@/navigation/simpleNavigation';
export {usePlatformNavigation} from './usePlatformNavigation';
export * from '@/web/routes/routeConfigs';
export {createSimpleRouteConfig} from '@/web/routes/routeTable';
export {SimpleAuthGuard, SimpleAuthGuard as AuthGuard} from '@/web/SimpleAuthGuard';

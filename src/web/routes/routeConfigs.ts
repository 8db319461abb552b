import {DEFAULT_CONFIG} from '@/core/constants';
import type {SimpleRouteConfig, SimpleRouteEntry} from '@/navigation/router/types';
import {createSimpleRouteConfig} from './routeTable';

export function createCustomRouteConfig(
  routes: SimpleRouteEntry[],
  initialRoute?: string,
  fallbackRoute?: string,
): SimpleRouteConfig {
  return {
    routes,
    initialRoute: initialRoute || routes[0]?.path || '/',
    fallbackRoute: fallbackRoute || DEFAULT_CONFIG.fallbackRoute,
  };
}

export const createSimpleWebRouteConfig = (): SimpleRouteConfig =>
  createCustomRouteConfig(createSimpleRouteConfig(), DEFAULT_CONFIG.initialRoute);

// Every platform has the same pages.
export const createSimpleMobileRouteConfig = createSimpleWebRouteConfig;
export const createSimpleDesktopRouteConfig = createSimpleWebRouteConfig;

export function createSimpleRouteConfigByPlatform(platform?: string): SimpleRouteConfig {
  if (platform === 'mobile') return createSimpleMobileRouteConfig();
  return platform === 'desktop' ? createSimpleDesktopRouteConfig() : createSimpleWebRouteConfig();
}

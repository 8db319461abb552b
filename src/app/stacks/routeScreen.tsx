import type {ComponentType} from 'react';
import {useMobileNavigation, type MobileNavigation} from '@/navigation/navigate';

/** Makes the screen of a route out of a page that needs nothing but the way to other screens. */
export function routeScreen(Page: ComponentType<{navigation: MobileNavigation}>) {
  return function RouteScreen() {
    return <Page navigation={useMobileNavigation()} />;
  };
}

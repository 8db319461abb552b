import {useEffect, useMemo} from 'react';
import {NAVIGATION_ROUTES} from '@/core/constants';
import {useAuthContext} from '@/core/session/AuthProvider';
import {createPlaces, forgetPlaces} from '@/navigation/place/places';
import {PlacesContext} from '@/navigation/place/PlacesContext';
import type {SimpleRouter} from '@/navigation/router/SimpleRouter';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {lazyComponent} from '@/ui/lazyComponent';
import {ScreenBoundary} from '@/ui/ScreenBoundary';
import {PageLoading} from '@/ui/states/PageLoading';
import {preloadPage} from './routes/routeTable';
import {SimpleAuthGuard} from './SimpleAuthGuard';

const SignedInFrame = lazyComponent(async () => (await import('./SignedInFrame')).SignedInFrame);

/** Draws the page of the current path: a public one by itself, any other in the frame and with a session only. */
export function PageHost({router}: {router: SimpleRouter}) {
  const path = useSimpleNavigation(navigation => navigation.currentRoutePath);
  const userId = useAuthContext(auth => auth.authData?.userId);
  const isSessionLoading = useAuthContext(auth => auth.loading);
  const route = router.getRouteConfig(path) ?? router.getRouteConfig(NAVIGATION_ROUTES.NOT_FOUND)!;
  const {component: Page, requiresAuth, title} = route;

  useEffect(() => {
    document.title = `${title} - Tessaly`;
  }, [title]);

  // The page's script travels beside the frame's, not after it.
  useEffect(() => {
    if (userId) preloadPage(path);
  }, [userId, path]);

  const places = useMemo(() => (userId ? createPlaces(router, userId) : null), [router, userId]);
  useEffect(() => places?.listen(), [places]);
  useEffect(() => {
    if (!userId && !isSessionLoading) forgetPlaces();
  }, [userId, isSessionLoading]);

  const page = (
    <ScreenBoundary subject={route.path}>
      <Page />
    </ScreenBoundary>
  );

  return (
    <SimpleAuthGuard navigation={router} requireAuth={requiresAuth} loading={isSessionLoading}>
      {!requiresAuth ? (
        page
      ) : userId ? (
        <PlacesContext.Provider value={places}>
          <SignedInFrame key={userId} preloadPage={preloadPage}>
            {page}
          </SignedInFrame>
        </PlacesContext.Provider>
      ) : (
        <PageLoading />
      )}
    </SimpleAuthGuard>
  );
}

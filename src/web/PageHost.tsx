import {useEffect, useMemo, useState} from 'react';
import {NAVIGATION_ROUTES} from '@/core/constants';
import {useAuthContext} from '@/core/session/AuthProvider';
import {createPlaces} from '@/navigation/place/places';
import {PlacesContext} from '@/navigation/place/PlacesContext';
import type {SimpleRouter} from '@/navigation/router/SimpleRouter';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {SIGN_IN_PATHS} from '@/state/login/enterApp';
import {lazyComponent, PageLoadFailure} from '@/ui/lazyComponent';
import {ScreenBoundary} from '@/ui/ScreenBoundary';
import {PageLoading} from '@/ui/states/PageLoading';
import {preloadPage} from './routes/routeTable';
import {SimpleAuthGuard} from './SimpleAuthGuard';
import type {UserAreaProps} from './UserArea';
import {VisitorStores} from './VisitorStores';

/** Beside a public page nobody waits for it. */
const UserArea = lazyComponent<UserAreaProps>(async () => (await import('./UserArea')).UserArea, {
  Waiting: ({userId}) => userId && <PageLoading />,
  Failure: ({userId, onRetry}) => userId && <PageLoadFailure onRetry={onRetry} />,
});

/** Fetches what a user sees first, before he is signed in. */
export function preloadUserArea(): void {
  UserArea.preload();
  preloadPage(NAVIGATION_ROUTES.CHAT);
}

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

  // Already while a sign-in ends, so that the chats are on their way before they are shown.
  const [hasUserArea, setHasUserArea] = useState(false);
  if (!hasUserArea && userId && (requiresAuth || SIGN_IN_PATHS.has(path))) setHasUserArea(true);

  return (
    <SimpleAuthGuard navigation={router} requireAuth={requiresAuth} loading={isSessionLoading}>
      {!requiresAuth && (
        <VisitorStores>
          <ScreenBoundary subject={route.path}>
            <Page />
          </ScreenBoundary>
        </VisitorStores>
      )}
      {requiresAuth && !userId && <PageLoading />}
      {hasUserArea && (
        <PlacesContext.Provider value={places}>
          <UserArea userId={requiresAuth ? userId : undefined} route={route} preloadPage={preloadPage} />
        </PlacesContext.Provider>
      )}
    </SimpleAuthGuard>
  );
}

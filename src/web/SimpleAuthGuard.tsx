import {useEffect, useRef, type PropsWithChildren} from 'react';
import {AUTH_CONFIG} from '@/core/constants';
import {useAuthContext} from '@/core/session/AuthProvider';
import {shouldSuppressUnauthorizedRedirect} from '@/core/session/loadGuards';
import {hasWantedPath, rememberWantedPath, takeWantedPath} from '@/core/session/wantedPath';
import {getNormalizedWebPathFromWindow, hasHostingPage} from '@/navigation/router/pagePath';
import {useSimpleNavigation, type SimpleNavigation} from '@/navigation/simpleNavigation';

type Navigation = Pick<SimpleNavigation, 'getCurrentRoute' | 'navigate'>;

interface SimpleAuthGuardProps extends PropsWithChildren {
  /** Without one the guard reads and writes the address behind the "#". */
  navigation?: Navigation;
  requireAuth?: boolean;
  /** Where a visitor without a session is sent in place of the sign-in. */
  redirectTo?: string;
  loading?: boolean;
}

/** A session that comes with the address is the sign-in page's to take in, and to lead on. */
const isHandOverUnderWay = () =>
  shouldSuppressUnauthorizedRedirect() ||
  (hasHostingPage() && /[#&](auth_data|access_token)=/.test(window.location.hash));

function replaceRoute(navigation: Navigation | undefined, target: string): void {
  try {
    if (navigation) return navigation.navigate(target, {replace: true});
  } catch (failure) {
    console.error('[SimpleAuthGuard] 认证检查失败:', failure);
  }
  if (hasHostingPage()) window.location.hash = target;
}

/**
 * Leads from a guarded path to the sign-in and from there into the app, at every move and every change of
 * the session. So a refused request needs no move of its own: it ends the session.
 */
export function SimpleAuthGuard({
  children,
  navigation,
  requireAuth = true,
  redirectTo,
  loading = false,
}: SimpleAuthGuardProps) {
  const userId = useAuthContext(auth => auth.authData?.userId);
  const lastUserId = useRef<string>(undefined);
  const movedTo = useSimpleNavigation(router => router.currentRoutePath);

  useEffect(() => {
    if (loading) return;
    const {loginRoute, publicRoutes, redirectAfterLogin} = AUTH_CONFIG;
    // Read again: the page's own effects ran first and may have moved on.
    const path = navigation?.getCurrentRoute().split('?')[0] ?? getNormalizedWebPathFromWindow();
    if (userId !== undefined) {
      lastUserId.current = userId;
      if (path === loginRoute && !isHandOverUnderWay())
        replaceRoute(navigation, takeWantedPath(userId) ?? redirectAfterLogin);
    } else if (requireAuth && !publicRoutes.some(route => route === path)) {
      // Whose session has ended finds his page again; who signs out has said where the next user begins.
      if (!lastUserId.current || !hasWantedPath()) rememberWantedPath(path, lastUserId.current);
      replaceRoute(navigation, redirectTo || loginRoute);
    }
  }, [navigation, requireAuth, redirectTo, loading, userId, movedTo]);

  return children;
}

import {useEffect} from 'react';
import {Dimensions} from 'react-native';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {SessionStores} from '@/app/SessionStores';
import {isDesktopShell} from '@/core/platform';
import {useAuthContext} from '@/core/session/AuthProvider';
import {getNormalizedWebPathFromWindow} from '@/navigation/router/pagePath';
import {createNavigationStore} from '@/navigation/router/navigationStore';
import {SimpleNavigationContext, useSimpleNavigation} from '@/navigation/simpleNavigation';
import {SIGN_IN_PATHS} from '@/state/login/enterApp';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {preloadToasts, ToastHost} from '@/ui/layers/ToastHost';
import {lazyComponent} from '@/ui/lazyComponent';
import {ScreenBoundary} from '@/ui/ScreenBoundary';
import {RetryUnseen} from '@/ui/states/RetryUnseen';
import {onFirstTouch} from './onFirstTouch';
import {PageHost, preloadUserArea} from './PageHost';
import {readPageAhead} from './readPageAhead';
import {startRouter} from './startRouter';

// Before anything is drawn: the stores move by it too.
const router = startRouter();
const navigation = createNavigationStore(router);
readPageAhead(getNormalizedWebPathFromWindow());

/** Until the window's bars are measured, which takes a drawing: an empty one would follow the spinner of the page. */
const FIRST_METRICS = {
  insets: {top: 0, right: 0, bottom: 0, left: 0},
  frame: {x: 0, y: 0, ...Dimensions.get('window')},
};

// A plain browser cannot host the inbox, and so never fetches its scripts.
const InboxService = lazyComponent(
  async () => (await import('@/onetalk/service/OneTalkBackgroundService')).OneTalkBackgroundService,
  {Waiting: () => null, Failure: RetryUnseen},
);

/** The root of the web and desktop builds. */
export function WebApp() {
  return (
    <SafeAreaProvider initialMetrics={FIRST_METRICS}>
      <ColorThemeProvider defaultTheme="light">
        <ScreenBoundary>
          <SimpleNavigationContext.Provider value={navigation}>
            <SessionStores>
              <PageHost router={router} />
              {isDesktopShell() && <InboxService />}
              <ToastHost />
              <FirstTouchWatch />
            </SessionStores>
          </SimpleNavigationContext.Provider>
        </ScreenBoundary>
      </ColorThemeProvider>
    </SafeAreaProvider>
  );
}

/** Fetches what may come next once the visitor does something: a toast, and the app for whoever is on his way there. */
function FirstTouchWatch() {
  const isUser = useAuthContext(auth => auth.isAuthenticated);
  const isSigningIn = useSimpleNavigation(router => SIGN_IN_PATHS.has(router.currentRoutePath));
  useEffect(
    () =>
      onFirstTouch(() => {
        preloadToasts();
        if (isUser || isSigningIn) preloadUserArea();
      }),
    [isUser, isSigningIn],
  );
  return null;
}

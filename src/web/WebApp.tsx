import {lazy, Suspense} from 'react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {AppStores} from '@/app/AppStores';
import {isDesktopShell} from '@/core/platform';
import {createNavigationStore} from '@/navigation/router/navigationStore';
import {SimpleNavigationContext} from '@/navigation/simpleNavigation';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {ScreenBoundary} from '@/ui/ScreenBoundary';
import {ToastHost} from '@/ui/layers/ToastHost';
import {PageHost} from './PageHost';
import {startRouter} from './startRouter';

// Before anything is drawn: the stores move by it too.
const router = startRouter();
const navigation = createNavigationStore(router);

// A plain browser cannot host the inbox, and so never fetches its scripts.
const InboxService = lazy(async () => ({
  default: (await import('@/onetalk/service/OneTalkBackgroundService')).OneTalkBackgroundService,
}));

/** The root of the web and desktop builds. */
export function WebApp() {
  return (
    <SafeAreaProvider>
      <ColorThemeProvider defaultTheme="light">
        <ScreenBoundary>
          <SimpleNavigationContext.Provider value={navigation}>
            <AppStores>
              <PageHost router={router} />
              {isDesktopShell() && (
                <Suspense>
                  <InboxService />
                </Suspense>
              )}
              <ToastHost />
            </AppStores>
          </SimpleNavigationContext.Provider>
        </ScreenBoundary>
      </ColorThemeProvider>
    </SafeAreaProvider>
  );
}

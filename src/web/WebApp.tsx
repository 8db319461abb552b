import {useEffect} from 'react';
import {Dimensions} from 'react-native';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {AppStores} from '@/app/AppStores';
import {isDesktopShell} from '@/core/platform';
import {createNavigationStore} from '@/navigation/router/navigationStore';
import {SimpleNavigationContext} from '@/navigation/simpleNavigation';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {lazyComponent} from '@/ui/lazyComponent';
import {ScreenBoundary} from '@/ui/ScreenBoundary';
import {ToastHost} from '@/ui/layers/ToastHost';
import {PageHost} from './PageHost';
import {startRouter} from './startRouter';

// Before anything is drawn: the stores move by it too.
const router = startRouter();
const navigation = createNavigationStore(router);

/** Until the window's bars are measured, which takes a drawing: an empty one would follow the spinner of the page. */
const FIRST_METRICS = {
  insets: {top: 0, right: 0, bottom: 0, left: 0},
  frame: {x: 0, y: 0, ...Dimensions.get('window')},
};

const RETRY_MS = 5000;

// A plain browser cannot host the inbox, and so never fetches its scripts.
const InboxService = lazyComponent(
  async () => (await import('@/onetalk/service/OneTalkBackgroundService')).OneTalkBackgroundService,
  {Waiting: () => null, Failure: RetryUnseen},
);

/** Nobody sees the service, so nobody would press a button for it. */
function RetryUnseen({onRetry}: {onRetry: () => void}) {
  useEffect(() => {
    const timer = setTimeout(onRetry, RETRY_MS);
    return () => clearTimeout(timer);
  }, [onRetry]);
  return null;
}

/** The root of the web and desktop builds. */
export function WebApp() {
  return (
    <SafeAreaProvider initialMetrics={FIRST_METRICS}>
      <ColorThemeProvider defaultTheme="light">
        <ScreenBoundary>
          <SimpleNavigationContext.Provider value={navigation}>
            <AppStores>
              <PageHost router={router} />
              {isDesktopShell() && <InboxService />}
              <ToastHost />
            </AppStores>
          </SimpleNavigationContext.Provider>
        </ScreenBoundary>
      </ColorThemeProvider>
    </SafeAreaProvider>
  );
}

import {useCallback, useState, type PropsWithChildren} from 'react';
import {StyleSheet, View} from 'react-native';
import {ROUTES} from '@/core/constants';
import {DesktopUpdateProvider} from '@/core/desktopUpdate/DesktopUpdateProvider';
import {isDesktopShell} from '@/core/platform';
import {InvitationLinkReader} from '@/credits/invitation/useRedemption';
import {BottomBarContext} from '@/navigation/BottomBar';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {ProfileSettingsModal} from '@/settings/ProfileSettingsModal';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useIsPageCompact} from '@/ui/layers/coveredPage';
import {LoadingModal} from '@/ui/layers/LoadingModal';
import {HeaderClaimContext} from '@/ui/layout/ownHeader';
import {ScreenBoundary} from '@/ui/ScreenBoundary';
import {palette} from '@/ui/tokens';
import {UpdateNotice} from '../sidebar/notices/UpdateNotice';
import {UnifiedSidebar} from '../sidebar/UnifiedSidebar';
import {useActiveArea} from '../useActiveArea';
import {DetailHeader} from './DetailHeader';
import {ForcedPhoneBinding} from './ForcedPhoneBinding';
import {BAR_HEIGHT, LeftNavigation} from './LeftNavigation';
import {ProfileModalProvider, useProfileModal} from './ProfileModalProvider';

const MAIN_AREA_PATHS: ReadonlySet<string> = new Set([
  ROUTES.CHAT,
  ROUTES.FILE,
  ROUTES.ALI_TM,
  ROUTES.EMAIL,
  ROUTES.CUSTOMER,
  ROUTES.TEAM,
  ROUTES.TEAM_POINTS,
  // A narrow window's tab. In one that has been widened meanwhile the sidebar leads on.
  ROUTES.MOBILE_USER_MENU,
]);

interface CompactAppLayoutProps extends PropsWithChildren {
  onNewChat?: () => void;
}

/** The frame around a page: a sidebar in a wide window, header and tabs in the desktop shell's narrow one. */
export function CompactAppLayout(props: CompactAppLayoutProps) {
  return (
    <ProfileModalProvider>
      <DesktopUpdateProvider>
        <CompactAppLayoutContent {...props} />
      </DesktopUpdateProvider>
    </ProfileModalProvider>
  );
}

// The page keeps its place in the tree in every arrangement, so a window that is resized does not start it anew.
function CompactAppLayoutContent({children, onNewChat}: CompactAppLayoutProps) {
  const isCompact = useIsPageCompact();
  const isMainArea = useSimpleNavigation(router => MAIN_AREA_PATHS.has(router.currentRoutePath));
  const isWide = !isCompact && isMainArea;
  const [activeTab] = useActiveArea('');

  const [ownHeaders, setOwnHeaders] = useState(0);
  const claimHeader = useCallback(() => {
    setOwnHeaders(count => count + 1);
    return () => setOwnHeaders(count => count - 1);
  }, []);
  // A screen with a header of its own has its own way back too, and a list its own place for the tabs.
  const isBarePage = isCompact && isDesktopShell() && ownHeaders === 0;
  // The team's pages have a title but no list behind them, so the tabs are their way out.
  const isTeamPage = isCompact && isMainArea && activeTab === 'team';

  return (
    <View style={styles.frame}>
      {isWide && <GlobalLoading />}
      {isWide && (
        <View style={styles.sidebar}>
          <ScreenBoundary>
            <UnifiedSidebar onNewChat={onNewChat} />
          </ScreenBoundary>
        </View>
      )}
      <View role="main" style={[styles.page, isTeamPage && styles.aboveTabs]}>
        {isBarePage && !isTeamPage && <DetailHeader activeTab={activeTab} />}
        <HeaderClaimContext.Provider value={claimHeader}>
          <BottomBarContext.Provider value={AreaTabs}>{children}</BottomBarContext.Provider>
        </HeaderClaimContext.Provider>
        {(isBarePage || isTeamPage) && <TabsOfListView isAlways={isTeamPage} />}
      </View>
      {!isWide && (
        <View style={styles.update}>
          <UpdateNotice />
        </View>
      )}
      <Settings />
      {isWide ? <ForcedPhoneBinding /> : <InvitationLinkReader />}
    </View>
  );
}

function Settings() {
  const isOpen = useProfileModal(modal => modal.isProfileModalOpen);
  const close = useProfileModal(modal => modal.closeProfileModal);
  return <ProfileSettingsModal open={isOpen} onOpenChange={open => !open && close()} />;
}

function GlobalLoading() {
  const isLoading = useNavigationContext(workspace => workspace.globalLoading);
  const setGlobalLoading = useNavigationContext(workspace => workspace.setGlobalLoading);
  return <LoadingModal visible={isLoading} text="加载中..." onLeave={() => setGlobalLoading(false)} />;
}

function AreaTabs({currentRoute}: {currentRoute: string}) {
  const openArea = useNavigationContext(workspace => workspace.handleMobileTabPress);
  const navigate = useSimpleNavigation(router => router.navigate);
  const handleMobileTabPress = (key: string) => (key === 'team' ? navigate(ROUTES.TEAM) : openArea(key));
  return <LeftNavigation currentRoute={currentRoute} onTabPress={handleMobileTabPress} />;
}

function TabsOfListView({isAlways}: {isAlways: boolean}) {
  const path = useSimpleNavigation(router => router.currentRoutePath);
  const isShown = useNavigationContext(
    ({mobileNavState}) => mobileNavState.currentView === 'list' && mobileNavState.showBottomNav,
  );
  return (isShown || isAlways) && <AreaTabs currentRoute={path} />;
}

const styles = StyleSheet.create({
  frame: {flex: 1, flexDirection: 'row', backgroundColor: palette.bg_1},
  // Its pill, its grip and its notices reach out over the page.
  sidebar: {zIndex: 1},
  aboveTabs: {paddingBottom: BAR_HEIGHT},
  page: {flex: 1, minWidth: 0},
  update: {position: 'absolute', left: 12, right: 12, bottom: BAR_HEIGHT, pointerEvents: 'box-none'},
});

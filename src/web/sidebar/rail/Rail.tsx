import {memo} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {ROUTES} from '@/core/constants';
import {isPureWeb} from '@/core/platform';
import {useQuietRefresh} from '@/inquiries/list/useInboxNews';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {triggerOneTalkShowWebViewEvent} from '@/onetalk/eventHub';
import {getOneTalkLoginState, subscribeOneTalkLoginState} from '@/onetalk/loginState';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isOnHisOwn, isTeamAdmin} from '@/state/workspace/roles';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {DownloadDesktop} from '@/ui/icons';
import {useResponsive} from '@/ui/responsive';
import {AREAS, TEAM_AREA, type Area, type AreaId} from '../../areas';
import type {AccountDialog} from '../notices/useAccountDialogs';
import {RAIL_WIDTH} from '../SidebarColumn';
import {CreditsButton} from './CreditsButton';
import {InviteEntry} from './InviteEntry';
import {RailEntry} from './RailEntry';
import {UpdateEntry} from './UpdateEntry';
import {UserMenu} from './UserMenu';

interface RailProps {
  activeArea: AreaId;
  onTabPress?: (id: AreaId) => void;
  onOpenDialog: (dialog: AccountDialog) => void;
}

/** The main areas, and at the foot what concerns the account. It scrolls in a window too low for all of it. */
export const Rail = memo(function Rail({activeArea, onTabPress, onOpenDialog}: RailProps) {
  const {Colors} = useThemeContext();
  const navigate = useSimpleNavigation(router => router.navigate);
  const hasTeam = useNavigationContext(isTeamAdmin);
  const mayInvite = useNavigationContext(isOnHisOwn);

  const itemOf = (area: Area) => (
    <AreaItem key={area.id} area={area} isActive={area.id === activeArea} onTabPress={onTabPress} />
  );

  return (
    <ScrollView
      style={styles.rail}
      contentContainerStyle={styles.content}
      showsVerticalScrollIndicator={false}
    >
      <View role="navigation" style={styles.areas}>
        {AREAS.map(itemOf)}
        {hasTeam && <View style={[styles.divider, {backgroundColor: Colors.BORDER_1}]} />}
        {hasTeam && itemOf(TEAM_AREA)}
      </View>
      <View style={styles.foot}>
        {mayInvite && <InviteEntry onPress={() => onOpenDialog('invitation')} />}
        {isPureWeb() && (
          <RailEntry label="客户端/APP" onPress={() => navigate(ROUTES.DOWNLOAD)}>
            <DownloadDesktop />
          </RailEntry>
        )}
        <UpdateEntry />
        <CreditsButton onShowLedger={() => onOpenDialog('ledger')} />
        <UserMenu />
      </View>
    </ScrollView>
  );
});

/** A seller who is signed out is asked to sign in: as soon as that is known, if he is still there by then. */
function askForSignIn(isStillThere: () => boolean): void {
  const {isLoggedIn, isSignedOut} = getOneTalkLoginState();
  if (isSignedOut) return triggerOneTalkShowWebViewEvent();
  if (isLoggedIn) return;
  const stop = subscribeOneTalkLoginState(state => {
    if (!state.isLoggedIn && !state.isSignedOut) return;
    stop();
    if (state.isSignedOut && isStillThere()) triggerOneTalkShowWebViewEvent();
  });
}

function AreaItem({
  area,
  isActive,
  onTabPress,
}: {area: Area; isActive: boolean} & Pick<RailProps, 'onTabPress'>) {
  const {Colors} = useThemeContext();
  const isMobile = useResponsive(screen => screen.isMobile);
  const navigate = useSimpleNavigation(router => router.navigate);
  const isCurrentRoute = useSimpleNavigation(router => router.isCurrentRoute);
  const refreshConversations = useNavigationContext(workspace => workspace.refreshConversations);
  const refreshFiles = useNavigationContext(workspace => workspace.refreshFiles);
  const refreshCompanies = useCustomerContext(customers => customers.refreshCompanies);
  const refreshInquirers = useQuietRefresh();
  const {id, label, route, icon: Icon, selectedIcon: SelectedIcon} = area;

  function open() {
    if (id === 'chat') void refreshConversations(false);
    if (id === 'file') void refreshFiles();
    if (id === 'customer') void refreshCompanies();
    if (id === 'ali') {
      refreshInquirers();
      askForSignIn(() => isCurrentRoute(route));
    }
    if (isMobile && onTabPress) onTabPress(id);
    // Pressed again, it leaves no second entry for the browser's Back to stop at.
    else navigate(route, {replace: isCurrentRoute(route)});
  }

  const activeColor = id === 'ali' ? Colors.ALI_1 : Colors.BRAND_1;
  return (
    <RailEntry label={label} isActive={isActive} color={isActive ? activeColor : undefined} onPress={open}>
      {isActive ? <SelectedIcon /> : <Icon />}
    </RailEntry>
  );
}

const styles = StyleSheet.create({
  rail: {flexGrow: 0, flexShrink: 0, width: RAIL_WIDTH},
  content: {flexGrow: 1, justifyContent: 'space-between', gap: 16, paddingBottom: 16},
  areas: {gap: 4},
  divider: {alignSelf: 'center', width: 40, height: 1, marginVertical: 4},
  foot: {gap: 16},
});

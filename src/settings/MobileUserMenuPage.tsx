import type {LucideIcon} from 'lucide-react-native';
import CircleQuestionMark from 'lucide-react-native/icons/circle-question-mark';
import Info from 'lucide-react-native/icons/info';
import Link2 from 'lucide-react-native/icons/link-horizontal';
import LockKeyhole from 'lucide-react-native/icons/lock-keyhole';
import LogOut from 'lucide-react-native/icons/log-out';
import UserRound from 'lucide-react-native/icons/user-round';
import {useState, type PropsWithChildren} from 'react';
import {ScrollView, StyleSheet, Text, View} from 'react-native';
import {getEnvVar} from '@/core/env';
import {isPureWeb, isWebAndDesktop} from '@/core/platform';
import {showDialog} from '@/device/dialog';
import {SharingModal} from '@/sharing/SharingModal';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralMobileHeader, TAB_HEADER_HEIGHT} from '@/ui/layout/GeneralMobileHeader';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {MobileWebView} from '@/ui/layers/MobileWebView';
import type {MobileNavigation} from '@/navigation/navigate';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {DESTINATIONS, type Destination} from '@/navigation/destinations';
import {useGoTo} from '@/navigation/useGoTo';
import {useSignOut} from '@/state/login/useSignOut';
import {BottomBar} from '@/navigation/BottomBar';
import {ROUTES} from '@/core/constants';
import {openAndTell} from '@/ui/openAndTell';
import {useIsCompact} from '@/ui/useIsCompact';
import {useTabBarRoom} from '@/ui/layout/useTabBarRoom';
import {palette} from '@/ui/tokens';
import {installedVersion} from './about/installedVersion';
import {ReleaseDot} from './ReleaseDot';

/** The account's entries, and the way out. */
export function MobileUserMenuPage({navigation}: {navigation?: MobileNavigation}) {
  const {Colors} = useThemeContext();
  const refreshUserInfo = useNavigationContext(workspace => workspace.refreshUserInfo);
  const setMobileNavState = useNavigationContext(workspace => workspace.setMobileNavState);
  const isCompact = useIsCompact();
  const tabBar = useTabBarRoom();
  const signOut = useSignOut();
  const goTo = useGoTo(navigation);
  const [openPage, setOpenPage] = useState<string>();
  const [areLinksOpen, setAreLinksOpen] = useState(false);

  function open(destination: Destination) {
    setMobileNavState({showBottomNav: false});
    goTo(destination);
  }

  function openWithFreshUser(destination: Destination) {
    void refreshUserInfo();
    open(destination);
  }

  function openFeedbackForm() {
    const address = getEnvVar('FEEDBACK_FORM_URL');
    if (!address) return;
    // In a browser the page would stand in a frame, which many sites refuse.
    if (isWebAndDesktop()) void openAndTell(address);
    else setOpenPage(address);
  }

  const confirmSignOut = () =>
    showDialog('确认登出', '确定要退出登录吗？', [
      {text: '取消', style: 'cancel'},
      {text: '确认', style: 'destructive', onPress: () => void signOut()},
    ]);

  return (
    <View style={[styles.page, {backgroundColor: Colors.BG_2}]}>
      <GeneralMobileHeader
        title="我的"
        titleStyle={styles.title}
        showBackButton={false}
        minHeight={TAB_HEADER_HEIGHT}
      />
      <ScrollView
        contentContainerStyle={[styles.cards, {paddingBottom: tabBar.height + 16}]}
        alwaysBounceVertical={false}
      >
        <View style={styles.card}>
          <MenuRow
            icon={UserRound}
            label="个人资料"
            onPress={() => openWithFreshUser(DESTINATIONS.profileForm)}
          />
          <MenuRow
            icon={LockKeyhole}
            label="账号与安全"
            onPress={() => openWithFreshUser(DESTINATIONS.accountSecurity)}
          />
          <MenuRow icon={Link2} label="我共享的链接" onPress={() => setAreLinksOpen(true)} />
          <MenuRow icon={CircleQuestionMark} label="帮助与反馈" onPress={openFeedbackForm} />
          {isCompact && (
            <MenuRow icon={Info} label="关于Tessaly" onPress={() => open(DESTINATIONS.about)}>
              {!isPureWeb() && <ReleaseDot />}
              <Text style={[styles.version, {color: Colors.TEXT_2}]}>{`版本 ${installedVersion()}`}</Text>
            </MenuRow>
          )}
        </View>
        <View style={styles.card}>
          <MenuRow icon={LogOut} label="登出" color={Colors.RED_DARK} size={20} onPress={confirmSignOut} />
        </View>
      </ScrollView>
      <BottomBar route={ROUTES.MOBILE_USER_MENU} />
      <SharingModal isOpen={areLinksOpen} onClose={() => setAreLinksOpen(false)} />
      <MobileWebView
        visible={openPage !== undefined}
        onClose={() => setOpenPage(undefined)}
        url={openPage ?? ''}
        title="帮助与反馈"
      />
    </View>
  );
}

interface MenuRowProps {
  icon: LucideIcon;
  label: string;
  onPress: () => void;
  color?: string;
  size?: number;
}

function MenuRow({
  icon: RowIcon,
  label,
  onPress,
  color,
  size = 24,
  children,
}: PropsWithChildren<MenuRowProps>) {
  const {Colors} = useThemeContext();
  const ink = color ?? Colors.TEXT_1;
  return (
    <GeneralPressable onPress={onPress} style={styles.row}>
      <View style={styles.icon}>
        <RowIcon size={size} color={ink} strokeWidth={1.7} />
      </View>
      <Text style={[styles.label, {color: ink}]} numberOfLines={1}>
        {label}
      </Text>
      {!!children && <View style={styles.end}>{children}</View>}
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1},
  title: {fontWeight: 'bold'},
  cards: {width: '100%', maxWidth: 640, alignSelf: 'center', padding: 16, gap: 16},
  card: {borderRadius: 16, backgroundColor: palette.bg_1, overflow: 'hidden'},
  row: {
    minHeight: 56,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderRadius: 16,
  },
  end: {flexDirection: 'row', alignItems: 'center', gap: 6},
  version: {fontSize: 14, lineHeight: 20},
  icon: {width: 24, alignItems: 'center'},
  label: {flex: 1, fontSize: 16, lineHeight: 22, fontWeight: 'bold'},
});

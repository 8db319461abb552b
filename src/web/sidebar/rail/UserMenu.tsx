import CircleQuestionMark from 'lucide-react-native/icons/circle-question-mark';
import FolderPlus from 'lucide-react-native/icons/folder-plus';
import GlobeLock from 'lucide-react-native/icons/globe-lock';
import Link2 from 'lucide-react-native/icons/link-horizontal';
import LogOut from 'lucide-react-native/icons/log-out';
import Settings from 'lucide-react-native/icons/settings';
import {useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {ROUTES} from '@/core/constants';
import {getEnvVar} from '@/core/env';
import {isPureWeb} from '@/core/platform';
import {getFirstCharacter} from '@/core/text';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {SharingModal} from '@/sharing/SharingModal';
import {useSignOut} from '@/state/login/useSignOut';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {GeneralPopover} from '@/ui/layers/GeneralPopover';
import {Menu, MenuEntry, POPOVER_PANEL} from '@/ui/layers/Menu';
import {NewVersionDot} from '@/ui/NewVersionDot';
import {openAndTell} from '@/ui/openAndTell';
import {Avatar} from '@/ui/pictures/Avatar';
import {useProfileModal} from '../../layout/ProfileModalProvider';

/** The user's picture at the foot of the rail, and the menu that opens from it. */
export function UserMenu() {
  const {Colors} = useThemeContext();
  const userInfo = useNavigationContext(workspace => workspace.userInfo);
  // Nameless only once that is known: his letter would change under his eyes at every start.
  const nickname = userInfo ? userInfo.nickname || '用户' : '';
  const navigate = useSimpleNavigation(router => router.navigate);
  const hasNewVersion = useNavigationContext(workspace => workspace.hasNewVersion);
  // A page is always the newest, and its settings have nothing to update.
  const hasUpdate = hasNewVersion && !isPureWeb();
  const refreshUserInfo = useNavigationContext(workspace => workspace.refreshUserInfo);
  const setIsFavoriteMode = useNavigationContext(workspace => workspace.setIsFavoriteMode);
  const openProfileModal = useProfileModal(dialog => dialog.openProfileModal);
  const signOut = useSignOut();
  const [isOpen, setIsOpen] = useState(false);
  const [areLinksOpen, setAreLinksOpen] = useState(false);

  function openSettings() {
    void refreshUserInfo();
    openProfileModal();
  }

  function openFeedbackForm() {
    const address = getEnvVar('FEEDBACK_FORM_URL');
    if (address) void openAndTell(address);
  }

  const content = (
    <>
      <View style={[styles.head, {borderColor: Colors.BORDER_1}]}>
        <OwnAvatar nickname={nickname} />
        <View style={styles.names}>
          <Text numberOfLines={1} style={[styles.nickname, {color: Colors.TEXT_1}]}>
            {nickname}
          </Text>
          {!!userInfo?.email && (
            <Text numberOfLines={1} style={[styles.email, {color: Colors.TEXT_2}]}>
              {userInfo.email}
            </Text>
          )}
        </View>
      </View>
      <Menu>
        <MenuEntry icon={Settings} label="设置" onPress={openSettings}>
          {hasUpdate && <NewVersionDot />}
        </MenuEntry>
        <MenuEntry icon={Link2} label="我共享的链接" onPress={() => setAreLinksOpen(true)} />
        <MenuEntry icon={FolderPlus} label="收藏夹" onPress={() => setIsFavoriteMode(isOn => !isOn)} />
        <MenuEntry icon={GlobeLock} label="隐私政策" onPress={() => navigate(ROUTES.PRIVACY)} />
        <MenuEntry icon={CircleQuestionMark} label="帮助与反馈" onPress={openFeedbackForm} />
        <MenuEntry icon={LogOut} label="登出" color={Colors.RED_DARK} onPress={() => void signOut()} />
      </Menu>
    </>
  );

  return (
    <View style={styles.place}>
      <GeneralPopover
        visible={isOpen}
        onOpenChange={setIsOpen}
        placement="top-start"
        contentStyle={styles.panel}
        content={content}
      >
        <GeneralPressable
          aria-label="用户菜单"
          aria-haspopup="menu"
          aria-expanded={isOpen}
          onPress={() => setIsOpen(true)}
          style={styles.trigger}
        >
          <OwnAvatar nickname={nickname} />
          {hasUpdate && <NewVersionDot style={styles.dot} />}
        </GeneralPressable>
      </GeneralPopover>
      <SharingModal isOpen={areLinksOpen} onClose={() => setAreLinksOpen(false)} />
    </View>
  );
}

function OwnAvatar({nickname}: {nickname: string}) {
  const picture = useNavigationContext(workspace => workspace.avatarBlobUrl);
  const letter = getFirstCharacter(nickname).toUpperCase();
  return <Avatar size={28} picture={picture} letter={letter} letterSize={16} isBold />;
}

const styles = StyleSheet.create({
  place: {alignItems: 'center'},
  trigger: {padding: 5, borderRadius: 19},
  dot: {position: 'absolute', top: 2, right: 2},
  panel: {...POPOVER_PANEL, width: 240},
  head: {flexDirection: 'row', alignItems: 'center', gap: 10, padding: 14, borderBottomWidth: 1},
  names: {flex: 1},
  nickname: {fontSize: 14, lineHeight: 20, fontWeight: '600'},
  email: {fontSize: 12, lineHeight: 16},
});

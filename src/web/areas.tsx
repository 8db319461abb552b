import type {ComponentType} from 'react';
import {Image, StyleSheet, View} from 'react-native';
import {ChatTabIcon, CustomerTabIcon, EmailTabIcon, FileTabIcon} from '@/app/tabs/TabIcons';
import {ROUTES} from '@/core/constants';
import {getLocalImageSource} from '@/core/images';
import {isPureWeb} from '@/core/platform';
import {InboxMark} from '@/inquiries/list/InboxMark';
import {isEmailEnabled} from '@/state/email/emailSetting';
import {Team, TeamSelected} from '@/ui/icons';
import {palette} from '@/ui/tokens';

export type AreaId = 'chat' | 'email' | 'file' | 'ali' | 'customer' | 'team' | 'profile';

/** A main area of the app, as the sidebar's rail and the bottom bar offer it. */
export interface Area {
  id: AreaId;
  label: string;
  route: string;
  icon: ComponentType;
  selectedIcon: ComponentType;
}

const iconsOf = (Icon: ComponentType<{focused: boolean; ink?: string}>) => ({
  icon: () => <Icon focused={false} ink={palette.text_1} />,
  selectedIcon: () => <Icon focused />,
});

function AliIcon({focused}: {focused: boolean}) {
  const source = getLocalImageSource(focused ? 'navigation/ali_selected.png' : 'navigation/ali.png');
  return (
    <View>
      <Image source={source} style={styles.picture} />
      <InboxMark />
    </View>
  );
}

const ALL_AREAS: readonly Area[] = [
  {id: 'chat', label: '对话', route: ROUTES.CHAT, ...iconsOf(ChatTabIcon)},
  {id: 'email', label: '邮件', route: ROUTES.EMAIL, ...iconsOf(EmailTabIcon)},
  {id: 'file', label: '文件', route: ROUTES.FILE, ...iconsOf(FileTabIcon)},
  {id: 'ali', label: '阿里TM', route: ROUTES.ALI_TM, ...iconsOf(AliIcon)},
  {id: 'customer', label: '潜客', route: ROUTES.CUSTOMER, ...iconsOf(CustomerTabIcon)},
];

/** Those that this build offers to every user. */
export const AREAS = ALL_AREAS.filter(({id}) => {
  if (id === 'email') return isEmailEnabled();
  return id !== 'ali' || !isPureWeb();
});

export const TEAM_AREA: Area = {
  id: 'team',
  label: '团队管理',
  route: ROUTES.TEAM,
  icon: Team,
  selectedIcon: TeamSelected,
};

const styles = StyleSheet.create({picture: {width: 28, height: 28}});

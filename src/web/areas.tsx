import type {ComponentType} from 'react';
import {Image, StyleSheet} from 'react-native';
import Svg, {Path} from 'react-native-svg';
import {ChatTabIcon, CustomerTabIcon, FileTabIcon} from '@/app/TabIcons';
import {ROUTES} from '@/core/constants';
import {getEnvVar} from '@/core/env';
import {getLocalImageSource} from '@/core/images';
import {isPureWeb} from '@/core/platform';
import {Team, TeamSelected} from '@/ui/icons';

export type AreaId = 'chat' | 'email' | 'file' | 'ali' | 'customer' | 'team' | 'profile';

/** A main area of the app, as the sidebar's rail and the bottom bar offer it. */
export interface Area {
  id: AreaId;
  label: string;
  route: string;
  icon: ComponentType;
  selectedIcon: ComponentType;
}

const iconsOf = (Icon: ComponentType<{focused: boolean}>) => ({
  icon: () => <Icon focused={false} />,
  selectedIcon: () => <Icon focused />,
});

function EnvelopeIcon({focused}: {focused: boolean}) {
  const color = focused ? '#40D2BF' : '#434D5D';
  return (
    <Svg width={28} height={28} viewBox="0 0 28 28" fill="none" strokeWidth={1.7} strokeLinecap="round">
      <Path
        d="M6.3 5.8h15.4a2.8 2.8 0 0 1 2.8 2.8v10.8a2.8 2.8 0 0 1-2.8 2.8H6.3a2.8 2.8 0 0 1-2.8-2.8V8.6a2.8 2.8 0 0 1 2.8-2.8Z"
        stroke={color}
        fill={focused ? color : 'none'}
      />
      <Path d="m8 10.6 4.7 3.8a2 2 0 0 0 2.6 0l4.7-3.8" stroke={focused ? '#ffffff' : color} />
    </Svg>
  );
}

function AliIcon({focused}: {focused: boolean}) {
  const source = getLocalImageSource(focused ? 'navigation/ali_selected.png' : 'navigation/ali.png');
  return <Image source={source} style={styles.picture} />;
}

const ALL_AREAS: readonly Area[] = [
  {id: 'chat', label: '对话', route: ROUTES.CHAT, ...iconsOf(ChatTabIcon)},
  {id: 'email', label: '邮件', route: ROUTES.EMAIL, ...iconsOf(EnvelopeIcon)},
  {id: 'file', label: '文件', route: ROUTES.FILE, ...iconsOf(FileTabIcon)},
  {id: 'ali', label: '阿里TM', route: ROUTES.ALI_TM, ...iconsOf(AliIcon)},
  {id: 'customer', label: '潜客', route: ROUTES.CUSTOMER, ...iconsOf(CustomerTabIcon)},
];

/** Those that this build offers to every user. */
export const AREAS = ALL_AREAS.filter(({id}) => {
  if (id === 'email') return getEnvVar('EXPO_PUBLIC_EMAIL_ENABLED', 'false') === 'true';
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

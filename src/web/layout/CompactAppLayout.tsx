import type {PropsWithChildren} from 'react';
import {StyleSheet, View} from 'react-native';
import {ROUTES} from '@/core/constants';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useIsCompact} from '@/ui/useIsCompact';
import {ProfileModalProvider} from './ProfileModalProvider';

const MAIN_AREA_PATHS: ReadonlySet<string> = new Set([
  ROUTES.CHAT,
  ROUTES.FILE,
  ROUTES.ALI_TM,
  ROUTES.EMAIL,
  ROUTES.CUSTOMER,
  ROUTES.TEAM,
  ROUTES.TEAM_POINTS,
]);

/** The frame around a signed-in page. */
export function CompactAppLayout({children}: PropsWithChildren) {
  const isMainArea = useSimpleNavigation(router => MAIN_AREA_PATHS.has(router.currentRoutePath));
  const isWide = !useIsCompact() && isMainArea;
  return (
    <ProfileModalProvider>
      <View style={styles.frame}>
        {isWide && <View style={styles.sidebar} />}
        <View style={styles.page}>{children}</View>
      </View>
    </ProfileModalProvider>
  );
}

const styles = StyleSheet.create({
  frame: {flex: 1, flexDirection: 'row', backgroundColor: '#ffffff'},
  sidebar: {width: 320, backgroundColor: '#f7f8fa'},
  page: {flex: 1, minWidth: 0},
});

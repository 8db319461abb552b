import type {PropsWithChildren} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {ROUTES} from '@/core/constants';
import type {MobileNavigation} from '@/navigation/navigate';
import {useGoBack} from '@/navigation/useGoBack';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralMobileHeader} from '@/ui/layout/GeneralMobileHeader';
import {LeftReturn} from '@/ui/icons';
import {useInsets} from '@/ui/useInsets';

/** Leaves a page that lies behind "我的". */
export function useBackToMenu(navigation: MobileNavigation | undefined): () => void {
  const goBack = useGoBack(navigation);
  return () => goBack(ROUTES.MOBILE_USER_MENU);
}

/** The frame of a page behind "我的". */
export function SettingsPage({
  title,
  onBack,
  children,
}: PropsWithChildren<{title: string; onBack: () => void}>) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.page, {backgroundColor: Colors.BG_2}]}>
      <GeneralMobileHeader title={title} backIcon={<LeftReturn />} onBackPress={onBack} />
      {children}
    </View>
  );
}

/** The style of such a page's content: a column that keeps clear of the system's navigation. */
export function useColumnStyle() {
  return [styles.column, {paddingBottom: 16 + useInsets().bottom}];
}

/** Scrolls only where the screen is too low for it. */
export function SettingsColumn({children}: PropsWithChildren) {
  return (
    <ScrollView
      alwaysBounceVertical={false}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={useColumnStyle()}
    >
      {children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1},
  column: {flexGrow: 1, width: '100%', maxWidth: 640, alignSelf: 'center', padding: 16, gap: 16},
});

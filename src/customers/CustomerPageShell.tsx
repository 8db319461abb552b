import type {PropsWithChildren, ReactNode} from 'react';
import {StyleSheet, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralMobileHeader, TAB_HEADER_HEIGHT} from '@/ui/layout/GeneralMobileHeader';
import {LeftReturn} from '@/ui/icons';
import {EndBatchButton} from './EndBatchButton';

interface CustomerPageShellProps {
  title: string;
  /** Without it the page has no way back. */
  onBack?: () => void;
  rightActions?: ReactNode;
  /** Cards lie on the second background, all else on the first. */
  background?: 'BG_1' | 'BG_2';
  /** In batch mode the header holds nothing but the way out of it. */
  selectionMode?: boolean;
  onEndBatch?: () => void;
}

/** The frame of the customer book's pages on a narrow screen. */
export function CustomerPageShell({
  title,
  onBack,
  rightActions,
  background = 'BG_2',
  selectionMode = false,
  onEndBatch,
  children,
}: PropsWithChildren<CustomerPageShellProps>) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.page, {backgroundColor: Colors[background]}]}>
      <GeneralMobileHeader
        title={selectionMode ? '' : title}
        titleStyle={styles.title}
        minHeight={onBack ? undefined : TAB_HEADER_HEIGHT}
        showBackButton={Boolean(onBack) && !selectionMode}
        onBackPress={onBack}
        backIcon={<LeftReturn />}
        rightActions={selectionMode ? <EndBatchButton onPress={onEndBatch} /> : rightActions}
      />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1},
  title: {fontWeight: '700'},
});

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
  /** In batch mode the header holds nothing but the way out of it. */
  selectionMode?: boolean;
  onEndBatch?: () => void;
}

/** The frame of the customer book's pages on a narrow screen. */
export function CustomerPageShell({
  title,
  onBack,
  rightActions,
  selectionMode = false,
  onEndBatch,
  children,
}: PropsWithChildren<CustomerPageShellProps>) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.page, {backgroundColor: Colors.BG_2}]}>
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

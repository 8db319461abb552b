import {X} from 'lucide-react-native';
import type {PropsWithChildren, ReactNode} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralMobileHeader, TAB_HEADER_HEIGHT} from '@/ui/GeneralMobileHeader';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {LeftReturn} from '@/ui/icons';
import {ms} from '@/ui/tokens';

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
        rightActions={
          selectionMode ? (
            <GeneralPressable hoverType="opacity" hitSlop={10} onPress={onEndBatch} style={styles.endBatch}>
              <View style={styles.cross}>
                <X size={14} color={Colors.TEXT_1} />
              </View>
              <Text style={[styles.text, {color: Colors.TEXT_1}]}>退出批量操作</Text>
            </GeneralPressable>
          ) : (
            rightActions
          )
        }
      />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1},
  title: {fontWeight: '700'},
  endBatch: {flexDirection: 'row', alignItems: 'center', gap: ms(4), minHeight: ms(32)},
  cross: {width: 20, height: 20, alignItems: 'center', justifyContent: 'center'},
  text: {fontSize: ms(14), lineHeight: ms(20)},
});

import type {PropsWithChildren} from 'react';
import {StyleSheet, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {Backdrop} from '@/ui/layers/Backdrop';
import {ModalLayer} from '@/ui/layers/ModalLayer';
import {SheetHandle} from '@/ui/layers/SheetHandle';
import {palette} from '@/ui/tokens';

interface ReportPreviewMobileSheetProps {
  visible: boolean;
  onClose: () => void;
}

/** Holds a report on phones. */
export function ReportPreviewMobileSheet({
  visible,
  onClose,
  children,
}: PropsWithChildren<ReportPreviewMobileSheetProps>) {
  const {Colors} = useThemeContext();
  return (
    <ModalLayer visible={visible} animationType="slide" label="报告" onRequestClose={onClose}>
      <View style={styles.layer}>
        <Backdrop color="rgba(0, 0, 0, 0.4)" onPress={onClose} />
        <View style={styles.sheet}>
          <SheetHandle color={Colors.BORDER_2} style={styles.handle} />
          {children}
        </View>
      </View>
    </ModalLayer>
  );
}

const styles = StyleSheet.create({
  layer: {flex: 1, justifyContent: 'flex-end'},
  sheet: {
    height: '90%',
    borderTopLeftRadius: 20,
    borderTopRightRadius: 20,
    overflow: 'hidden',
    backgroundColor: palette.bg_1,
  },
  handle: {paddingBottom: 8},
});

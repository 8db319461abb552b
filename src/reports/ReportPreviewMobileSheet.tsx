import type {PropsWithChildren} from 'react';
import {Pressable, StyleSheet, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ModalLayer} from '@/ui/layers/ModalLayer';

export interface ReportPreviewMobileSheetProps {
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
    <ModalLayer visible={visible} animationType="slide" onRequestClose={onClose}>
      <View style={styles.layer}>
        <Pressable accessible={false} tabIndex={-1} onPress={onClose} style={styles.backdrop} />
        <View style={styles.sheet}>
          <View style={[styles.grip, {backgroundColor: Colors.BORDER_2}]} />
          {children}
        </View>
      </View>
    </ModalLayer>
  );
}

const styles = StyleSheet.create({
  layer: {flex: 1, justifyContent: 'flex-end'},
  backdrop: {...StyleSheet.absoluteFill, backgroundColor: 'rgba(0, 0, 0, 0.4)', cursor: 'auto'},
  sheet: {
    height: '90%',
    borderTopLeftRadius: 20,
    borderTopRightRadius: 20,
    overflow: 'hidden',
    backgroundColor: '#ffffff',
  },
  grip: {alignSelf: 'center', width: 40, height: 4, borderRadius: 2, marginTop: 12, marginBottom: 8},
});

import type {PropsWithChildren} from 'react';
import {Animated, Pressable, StyleSheet, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ModalLayer, useLayerPhase} from '@/ui/ModalLayer';
import {SheetHandle, usePullDown} from '@/ui/SheetHandle';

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
  return (
    <ModalLayer visible={visible} animationType="slide" onRequestClose={onClose}>
      <Sheet onClose={onClose}>{children}</Sheet>
    </ModalLayer>
  );
}

function Sheet({onClose, children}: PropsWithChildren<{onClose: () => void}>) {
  const {Colors} = useThemeContext();
  const {offset, handlers} = usePullDown(onClose, useLayerPhase() === 'leaving');
  return (
    <View style={styles.layer}>
      <Pressable accessible={false} tabIndex={-1} onPress={onClose} style={styles.backdrop} />
      <Animated.View style={[styles.sheet, {transform: [{translateY: offset}]}]}>
        <SheetHandle handlers={handlers} color={Colors.BORDER_2} style={styles.grip} />
        {children}
      </Animated.View>
    </View>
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
  grip: {paddingBottom: 8},
});

import type {PropsWithChildren} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ModalClose} from '@/ui/icons';

/** The first line of a dialog that lays out its own content. */
export function DialogTitle({children, onClose}: PropsWithChildren<{onClose: () => void}>) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.row}>
      <Text role="heading" style={[styles.title, {color: Colors.TEXT_1}]}>
        {children}
      </Text>
      <GeneralPressable aria-label="关闭" hitSlop={6} onPress={() => onClose()} style={styles.close}>
        <ModalClose size={18} color={Colors.TEXT_1} />
      </GeneralPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {alignSelf: 'stretch', flexDirection: 'row', alignItems: 'center', gap: 12},
  title: {flex: 1, fontSize: 18, lineHeight: 26, fontWeight: '700'},
  close: {
    width: 32,
    height: 32,
    marginRight: -4,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
  },
});

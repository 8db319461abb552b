import type {PropsWithChildren} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {ModalClose} from '@/ui/icons';

/** The first line of a dialog that lays out its own content. */
export function DialogTitle({children, onClose}: PropsWithChildren<{onClose: () => void}>) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.row}>
      <Text role="heading" style={[styles.title, {color: Colors.TEXT_1}]}>
        {children}
      </Text>
      <IconButton size={32} aria-label="关闭" hitSlop={6} onPress={() => onClose()} style={styles.close}>
        <ModalClose size={18} color={Colors.TEXT_1} />
      </IconButton>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {alignSelf: 'stretch', flexDirection: 'row', alignItems: 'center', gap: 12},
  title: {flex: 1, fontSize: 18, lineHeight: 26, fontWeight: '700'},
  close: {marginRight: -4},
});

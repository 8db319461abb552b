import type {PropsWithChildren} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '../ColorThemeProvider';
import {IconButton} from '../controls/IconButton';
import {ModalClose} from '../icons';

interface DialogTitleProps {
  onClose: () => void;
  isLarge?: boolean;
}

/** The first line of a dialog that lays out its own content. */
export function DialogTitle({onClose, isLarge = false, children}: PropsWithChildren<DialogTitleProps>) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.row}>
      <Text role="heading" style={[styles.title, isLarge && styles.large, {color: Colors.TEXT_1}]}>
        {children}
      </Text>
      <IconButton
        size={isLarge ? 28 : 32}
        aria-label="关闭"
        hitSlop={6}
        onPress={() => onClose()}
        style={isLarge ? {backgroundColor: Colors.BG_3} : styles.bareClose}
      >
        <ModalClose size={18} color={Colors.TEXT_1} />
      </IconButton>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {alignSelf: 'stretch', flexDirection: 'row', alignItems: 'center', gap: 12},
  title: {flex: 1, fontSize: 18, lineHeight: 26, fontWeight: '700'},
  large: {fontSize: 20, lineHeight: 28},
  // Its cross, not its unseen edge, ends where the text below does.
  bareClose: {marginRight: -4},
});

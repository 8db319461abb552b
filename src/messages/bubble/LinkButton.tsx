import {StyleSheet, Text} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {Picture} from '@/device/views/Picture';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ms} from '@/ui/tokens';

const LABEL = '关联阿里TM会话';

/** Leads to the choice of the inquirer that the chat is about. */
export function LinkButton({onPress}: {onPress: () => void}) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      accessibilityLabel={LABEL}
      onPress={() => onPress()}
      style={[styles.button, {borderColor: Colors.BORDER_2}]}
    >
      <Picture source={getLocalImageSource('icon/link.png')} style={styles.icon} />
      <Text style={[styles.text, {color: Colors.TEXT_1}]}>{LABEL}</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 44,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: 12,
  },
  icon: {width: ms(18), height: ms(18)},
  text: {fontSize: ms(14), lineHeight: ms(20)},
});

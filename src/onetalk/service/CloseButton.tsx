import {StyleSheet} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {GeneralText} from '@/ui/GeneralText';

export function CloseButton({onPress}: {onPress(): void}) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable hitSlop={8} style={[styles.button, {backgroundColor: Colors.BG_3}]} onPress={onPress}>
      <GeneralText content="关闭" size="14" />
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({button: {paddingHorizontal: 14, paddingVertical: 6, borderRadius: 8}});

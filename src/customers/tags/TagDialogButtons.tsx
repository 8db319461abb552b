import {StyleSheet, Text} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {LabelPlus} from '@/ui/icons';
import {ms, palette} from '@/ui/tokens';

interface ButtonProps {
  text: string;
  onPress: () => void;
}

export function AddTagButton({text, onPress}: ButtonProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      hoverType="opacity"
      onPress={onPress}
      style={[styles.button, styles.framed, {borderColor: Colors.BORDER_1, backgroundColor: Colors.BG_1}]}
    >
      <LabelPlus size={20} color={Colors.TEXT_1} />
      <Text style={[styles.text, {color: Colors.TEXT_1}]}>{text}</Text>
    </GeneralPressable>
  );
}

export function ConfirmButton({
  text,
  isBusy,
  disabled,
  onPress,
}: ButtonProps & {isBusy: boolean; disabled: boolean}) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      aria-busy={isBusy || undefined}
      hoverType="opacity"
      disabled={disabled}
      disabledOpecity={0.45}
      onPress={onPress}
      style={[styles.button, styles.confirm, {backgroundColor: Colors.BRAND_1}]}
    >
      <Text style={[styles.text, styles.confirmText]}>{isBusy ? '提交中…' : text}</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: ms(8),
    height: ms(44),
    paddingHorizontal: ms(16),
    borderRadius: ms(10),
  },
  framed: {borderWidth: 1, alignSelf: 'center'},
  confirm: {minWidth: 120},
  text: {fontSize: ms(15), lineHeight: ms(20), fontWeight: '500'},
  confirmText: {color: palette.white, fontWeight: '600'},
});

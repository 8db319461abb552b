import {StyleSheet, Text} from 'react-native';
import {useThemeContext} from '../ColorThemeProvider';
import {GeneralPressable} from '../GeneralPressable';

export interface OtpButtonProps {
  text: string;
  onPress: () => void;
  disabled?: boolean;
}

/** Asks for a one-time code, from the right end of the code's field. */
export function OtpButton({text, onPress, disabled}: OtpButtonProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      hoverType="opacity"
      onPress={onPress}
      disabled={disabled}
      disabledOpecity={1}
      style={styles.button}
    >
      <Text style={[styles.text, {color: Colors.BRAND_1}]}>{text}</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  // Reaches into the row's own spacing, so that a thumb hits it.
  button: {padding: 12, margin: -12, borderRadius: 12},
  // As wide while it counts as before, so that the field beside it stands still.
  text: {minWidth: 72, fontSize: 14, lineHeight: 20, textAlign: 'center', fontVariant: ['tabular-nums']},
});

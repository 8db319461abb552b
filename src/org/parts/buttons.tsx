import X from 'lucide-react-native/icons/x';
import type {ReactNode} from 'react';
import {ActivityIndicator, StyleSheet, type StyleProp, type ViewStyle} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {palette} from '@/ui/tokens';
import {Line} from './Line';

interface ButtonProps {
  text: string;
  onPress: () => unknown;
  /** Fills the button, under a white text. Without it the button is outlined. */
  color?: string;
  icon?: ReactNode;
  disabled?: boolean;
  disabledOpacity?: number;
  /** Shows a spinner in place of the text. */
  isWaiting?: boolean;
  style?: StyleProp<ViewStyle>;
}

export function Button({
  text,
  onPress,
  color,
  icon,
  disabled,
  disabledOpacity,
  isWaiting,
  style,
}: ButtonProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      aria-label={isWaiting ? text : undefined}
      aria-busy={isWaiting}
      disabled={disabled}
      disabledOpecity={disabledOpacity}
      hoverType={color ? 'opacity' : 'color'}
      onPress={() => onPress()}
      style={[styles.button, {backgroundColor: color, borderColor: color ?? Colors.BORDER_2}, style]}
    >
      {icon}
      {isWaiting ? (
        <ActivityIndicator color={palette.white} />
      ) : (
        <Line color={color && palette.white} style={styles.text}>
          {text}
        </Line>
      )}
    </GeneralPressable>
  );
}

interface TextButtonProps {
  text: string;
  onPress: () => unknown;
  color: string;
  size?: number;
}

/** A word to press. It takes the room of the word alone, so it lines up with the texts around it. */
export function TextButton({text, onPress, color, size}: TextButtonProps) {
  return (
    <GeneralPressable onPress={() => onPress()} style={styles.word}>
      <Line color={color} size={size}>
        {text}
      </Line>
    </GeneralPressable>
  );
}

export function CloseButton({onPress}: {onPress: () => void}) {
  const {Colors} = useThemeContext();
  return (
    <IconButton size={32} aria-label="关闭" onPress={onPress} style={styles.close}>
      <X size={18} color={Colors.TEXT_2} />
    </IconButton>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    height: 32,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: 8,
  },
  text: {fontWeight: '500'},
  word: {padding: 6, margin: -6, borderRadius: 6},
  close: {borderRadius: 8},
});

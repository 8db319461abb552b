import {ActivityIndicator, StyleSheet, Text, type StyleProp, type ViewStyle} from 'react-native';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {palette} from '@/ui/tokens';

interface WorkButtonProps {
  text: string;
  color: string;
  isWorking: boolean;
  /** While it works; without one it is dimmed. */
  workingColor?: string;
  style?: StyleProp<ViewStyle>;
  onPress: () => void;
}

/** Turns into a spinner while its work runs. */
export function WorkButton({text, color, isWorking, workingColor, style, onPress}: WorkButtonProps) {
  return (
    <GeneralPressable
      aria-label={text}
      aria-busy={isWorking}
      disabled={isWorking}
      disabledOpecity={workingColor ? 1 : 0.5}
      hoverType="opacity"
      onPress={() => onPress()}
      style={[styles.button, {backgroundColor: (isWorking && workingColor) || color}, style]}
    >
      {isWorking ? (
        <ActivityIndicator size="small" color={palette.white} />
      ) : (
        <Text style={styles.text}>{text}</Text>
      )}
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    minWidth: 72,
    paddingHorizontal: 16,
    borderRadius: 8,
  },
  text: {fontSize: 16, fontWeight: '500', color: palette.white},
});

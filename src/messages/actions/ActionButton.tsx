import type {ReactNode} from 'react';
import {StyleSheet} from 'react-native';
import {GeneralPressable} from '@/ui/GeneralPressable';

export const ACTION_SIZE = 36;
export const ACTION_ICON_SIZE = 18;

interface ActionButtonProps {
  label: string;
  /** For a button that keeps what it was pressed for. */
  isOn?: boolean;
  onPress: () => void;
  children: ReactNode;
}

export function ActionButton({label, isOn, onPress, children}: ActionButtonProps) {
  return (
    <GeneralPressable
      accessibilityLabel={label}
      aria-pressed={isOn}
      hitSlop={4}
      onPress={onPress}
      style={styles.button}
    >
      {children}
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    width: ACTION_SIZE,
    height: ACTION_SIZE,
    borderRadius: 8,
  },
});

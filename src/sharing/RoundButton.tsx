import type {ReactNode} from 'react';
import {StyleSheet} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';

interface RoundButtonProps {
  label: string;
  onPress: () => void;
  children: ReactNode;
}

export function RoundButton({label, onPress, children}: RoundButtonProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      aria-label={label}
      hitSlop={8}
      onPress={onPress}
      style={[styles.round, {backgroundColor: Colors.BG_3}]}
    >
      {children}
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  round: {width: 28, height: 28, borderRadius: 14, alignItems: 'center', justifyContent: 'center'},
});

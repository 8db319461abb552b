import type {LucideIcon} from 'lucide-react-native';
import {StyleSheet} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';

interface IconButtonProps {
  icon: LucideIcon;
  label: string;
  size?: number;
  onPress?: () => void;
}

export function IconButton({icon: Icon, label, size = 16, onPress}: IconButtonProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable aria-label={label} onPress={() => onPress?.()} style={styles.button}>
      <Icon size={size} color={Colors.TEXT_1} />
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  button: {width: 32, height: 32, alignItems: 'center', justifyContent: 'center', borderRadius: 16},
});

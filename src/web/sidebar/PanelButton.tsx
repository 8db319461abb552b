import type {LucideIcon} from 'lucide-react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';

interface PanelButtonProps {
  icon: LucideIcon;
  label: string;
  size?: number;
  onPress?: () => void;
}

export function PanelButton({icon: Icon, label, size = 16, onPress}: PanelButtonProps) {
  const {Colors} = useThemeContext();
  return (
    <IconButton size={32} aria-label={label} onPress={() => onPress?.()}>
      <Icon size={size} color={Colors.TEXT_1} />
    </IconButton>
  );
}

import type {ReactNode} from 'react';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';

interface RoundButtonProps {
  label: string;
  onPress: () => void;
  children: ReactNode;
}

export function RoundButton({label, onPress, children}: RoundButtonProps) {
  const {Colors} = useThemeContext();
  return (
    <IconButton
      size={28}
      aria-label={label}
      hitSlop={8}
      onPress={onPress}
      style={{backgroundColor: Colors.BG_3}}
    >
      {children}
    </IconButton>
  );
}

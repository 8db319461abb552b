import type {LucideIcon} from 'lucide-react-native';
import {ActivityIndicator, StyleSheet, Text, type StyleProp, type ViewStyle} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {font, ms, palette} from '@/ui/tokens';

interface ToolbarButtonProps {
  icon?: LucideIcon;
  label: string;
  isPrimary?: boolean;
  isDisabled?: boolean;
  style: StyleProp<ViewStyle>;
  isBusy?: boolean;
  onPress: () => void;
}

export function ToolbarButton({
  icon: ButtonIcon,
  label,
  isPrimary = false,
  isDisabled = false,
  style,
  isBusy = false,
  onPress,
}: ToolbarButtonProps) {
  const {Colors} = useThemeContext();
  const ink = isPrimary ? palette.white : Colors.TEXT_1;
  const surface = isPrimary
    ? {backgroundColor: Colors.BRAND_1, borderColor: Colors.BRAND_1}
    : {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_2};
  return (
    <GeneralPressable
      disabled={isDisabled}
      aria-busy={isBusy}
      onPress={onPress}
      style={[styles.button, surface, style]}
    >
      {isBusy ? (
        <ActivityIndicator size={ms(18)} color={ink} />
      ) : (
        ButtonIcon && <ButtonIcon size={ms(18)} color={ink} />
      )}
      <Text numberOfLines={1} style={[styles.label, {color: ink}]}>
        {label}
      </Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minHeight: 44,
    paddingHorizontal: 12,
    borderRadius: 12,
    borderWidth: 1,
  },
  label: {flexShrink: 1, fontSize: font.sm, lineHeight: ms(20), fontWeight: '500'},
});

import {
  Text,
  TouchableOpacity,
  type StyleProp,
  type TextStyle,
  type TouchableOpacityProps,
  type ViewStyle,
} from 'react-native';
import {createThemedStyles, mergeStyles} from '@/ui/themed/styles';
import {useSafeTheme} from '@/ui/themed/ThemeProvider';

export type ButtonVariant = 'default' | 'destructive' | 'outline' | 'secondary' | 'ghost' | 'link';
export type ButtonSize = 'sm' | 'default' | 'lg' | 'icon';

export interface ButtonProps extends Omit<TouchableOpacityProps, 'style'> {
  variant?: ButtonVariant;
  size?: ButtonSize;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

const themed = createThemedStyles(({colors, spacing, borderRadius, typography}) => {
  const box: Record<ButtonVariant, ViewStyle> = {
    default: {backgroundColor: colors.primary},
    destructive: {backgroundColor: colors.destructive},
    outline: {backgroundColor: 'transparent', borderWidth: 1, borderColor: colors.border},
    secondary: {backgroundColor: colors.secondary},
    ghost: {backgroundColor: 'transparent'},
    link: {backgroundColor: 'transparent'},
  };
  const labelOf: Record<ButtonVariant, TextStyle> = {
    default: {color: colors.primaryForeground},
    destructive: {color: colors.destructiveForeground},
    outline: {color: colors.foreground},
    secondary: {color: colors.secondaryForeground},
    ghost: {color: colors.foreground},
    link: {color: colors.primary, textDecorationLine: 'underline'},
  };
  const size: Record<ButtonSize, ViewStyle> = {
    sm: {minHeight: 32, paddingHorizontal: spacing.sm, paddingVertical: spacing.xs},
    default: {minHeight: 36, paddingHorizontal: spacing.md, paddingVertical: spacing.sm},
    lg: {minHeight: 40, paddingHorizontal: spacing.lg, paddingVertical: spacing.md},
    icon: {minHeight: 36, minWidth: 36, paddingHorizontal: 0, paddingVertical: 0},
  };
  const base: ViewStyle = {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    borderRadius: borderRadius.md,
    borderWidth: 0,
    shadowColor: colors.foreground,
    shadowOffset: {width: 0, height: 1},
    shadowOpacity: 0.05,
    shadowRadius: 3,
    elevation: 1,
  };
  const label: TextStyle = {
    fontSize: typography.fontSize.sm,
    fontWeight: typography.fontWeight.medium,
  };
  return {base, box, size, label, labelOf};
});

export function Button({
  children,
  variant = 'default',
  size = 'default',
  disabled = false,
  style,
  textStyle,
  ...rest
}: ButtonProps) {
  const styles = themed(useSafeTheme().theme);
  return (
    <TouchableOpacity
      accessibilityRole="button"
      activeOpacity={0.8}
      disabled={disabled}
      style={mergeStyles<ViewStyle>(
        styles.base,
        styles.box[variant] ?? styles.box.default,
        styles.size[size] ?? styles.size.default,
        disabled && {opacity: 0.5},
        style,
      )}
      {...rest}
    >
      <Text
        style={mergeStyles<TextStyle>(
          styles.label,
          styles.labelOf[variant] ?? styles.labelOf.default,
          textStyle,
        )}
      >
        {children}
      </Text>
    </TouchableOpacity>
  );
}

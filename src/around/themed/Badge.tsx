import {Text, View, type StyleProp, type TextStyle, type ViewProps, type ViewStyle} from 'react-native';
import {useIsCompact} from '@/ui/useIsCompact';
import {createThemedStyles, mergeStyles} from '@/ui/themed/styles';
import {useSafeTheme} from '@/ui/themed/ThemeProvider';

export type BadgeVariant = 'default' | 'secondary' | 'destructive' | 'outline';

interface BadgeProps extends ViewProps {
  variant?: BadgeVariant;
  textStyle?: StyleProp<TextStyle>;
}

const themed = createThemedStyles(({colors, spacing, borderRadius, typography}) => {
  const box: Record<BadgeVariant, ViewStyle> = {
    default: {backgroundColor: colors.primary, borderColor: colors.primary},
    secondary: {backgroundColor: colors.secondary, borderColor: colors.border},
    destructive: {backgroundColor: colors.destructive, borderColor: colors.destructive},
    outline: {backgroundColor: 'transparent', borderColor: colors.border},
  };
  const labelOf: Record<BadgeVariant, TextStyle> = {
    default: {color: colors.primaryForeground},
    secondary: {color: colors.secondaryForeground},
    destructive: {color: colors.destructiveForeground},
    outline: {color: colors.foreground},
  };
  const base: ViewStyle = {
    flexDirection: 'row',
    alignItems: 'center',
    paddingVertical: spacing.xs,
    borderRadius: borderRadius.md,
    borderWidth: 1,
  };
  const label: TextStyle = {fontSize: typography.fontSize.xs, fontWeight: typography.fontWeight.medium};
  return {base, box, label, labelOf};
});

export function Badge({children, variant = 'default', style, textStyle, ...rest}: BadgeProps) {
  const {theme} = useSafeTheme();
  const isCompact = useIsCompact();
  const styles = themed(theme);
  return (
    <View
      style={mergeStyles<ViewStyle>(
        styles.base,
        styles.box[variant] ?? styles.box.default,
        {paddingHorizontal: isCompact ? theme.spacing.sm : theme.spacing.xs},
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
    </View>
  );
}

import {useState} from 'react';
import {
  TextInput,
  View,
  type KeyboardTypeOptions,
  type StyleProp,
  type TextInputProps,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import {useIsCompact} from '@/ui/useIsCompact';
import {createThemedStyles, mergeStyles} from '@/ui/themed/styles';
import {useSafeTheme} from '@/ui/themed/ThemeProvider';

interface InputProps extends Omit<TextInputProps, 'style' | 'onFocus' | 'onBlur'> {
  type?: 'default' | 'password' | 'email' | 'numeric';
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  onFocus?: () => void;
  onBlur?: () => void;
}

const KEYBOARDS: Partial<Record<string, KeyboardTypeOptions>> = {email: 'email-address', numeric: 'numeric'};

const themed = createThemedStyles(({colors, spacing, borderRadius, typography}) => {
  const box: ViewStyle = {
    width: '100%',
    minWidth: 0,
    borderRadius: borderRadius.md,
    borderWidth: 1,
    borderColor: colors.border,
    backgroundColor: 'transparent',
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.xs,
  };
  const focused: ViewStyle = {borderColor: colors.ring, borderWidth: 2};
  const text: TextStyle = {
    fontSize: typography.fontSize.sm,
    color: colors.foreground,
    flex: 1,
    // The box shows the focus. Android would also put an inner spacing of its own around the text.
    outlineStyle: 'solid',
    outlineWidth: 0,
    padding: 0,
  };
  return {box, focused, text};
});

export function Input({
  type = 'default',
  disabled = false,
  style,
  textStyle,
  numberOfLines = 1,
  secureTextEntry = false,
  keyboardType = 'default',
  autoCapitalize = 'sentences',
  autoCorrect = true,
  onFocus,
  onBlur,
  ...rest
}: InputProps) {
  const {theme} = useSafeTheme();
  const isCompact = useIsCompact();
  const [isFocused, setIsFocused] = useState(false);
  const styles = themed(theme);
  return (
    <View
      style={mergeStyles<ViewStyle>(
        styles.box,
        {height: isCompact ? 40 : 36},
        disabled && {opacity: 0.5},
        isFocused && styles.focused,
        style,
      )}
    >
      <TextInput
        placeholderTextColor={theme.colors.mutedForeground}
        editable={!disabled}
        numberOfLines={numberOfLines}
        secureTextEntry={secureTextEntry || type === 'password'}
        keyboardType={keyboardType === 'default' ? (KEYBOARDS[type] ?? 'default') : keyboardType}
        autoCapitalize={autoCapitalize}
        autoCorrect={autoCorrect}
        onFocus={() => {
          setIsFocused(true);
          onFocus?.();
        }}
        onBlur={() => {
          setIsFocused(false);
          onBlur?.();
        }}
        style={mergeStyles<TextStyle>(styles.text, textStyle)}
        {...rest}
      />
    </View>
  );
}

import {useState, type ReactNode} from 'react';
import {StyleSheet, TextInput, View, type StyleProp, type TextInputProps, type ViewStyle} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {NO_OUTLINE} from '@/ui/tokens';

interface FieldProps extends Omit<TextInputProps, 'style'> {
  before?: ReactNode;
  after?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** A one-line entry with an icon or a unit inside its frame. */
export function Field({before, after, style, ...input}: FieldProps) {
  const {Colors} = useThemeContext();
  const [isFocused, setIsFocused] = useState(false);
  const [isHovered, setIsHovered] = useState(false);
  const restingBorder = isHovered ? Colors.TEXT_3 : Colors.BORDER_2;
  return (
    <View
      onPointerEnter={() => setIsHovered(true)}
      onPointerLeave={() => setIsHovered(false)}
      style={[
        styles.frame,
        {borderColor: isFocused ? Colors.BRAND_1 : restingBorder},
        isFocused && {boxShadow: `0 0 0 3px ${Colors.BRAND_10}`},
        style,
      ]}
    >
      {before}
      <TextInput
        aria-label={input.placeholder}
        autoCapitalize="none"
        autoCorrect={false}
        blurOnSubmit={false}
        placeholderTextColor={Colors.TEXT_3}
        {...input}
        onFocus={() => setIsFocused(true)}
        onBlur={() => setIsFocused(false)}
        style={[styles.input, {color: Colors.TEXT_1}]}
      />
      {after}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    height: 36,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: 10,
  },
  // The frame shows the focus.
  input: {flex: 1, minWidth: 0, height: '100%', fontSize: 14, ...NO_OUTLINE},
});

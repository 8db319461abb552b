import {Pressable, StyleSheet} from 'react-native';
import {GLYPH_BUTTON_SIZE, type GlyphButtonProps} from './GlyphButton.types';

/** A small button of which every row of a long list has several. */
export function GlyphButton({label, isOn, activeColor, onPress, children}: GlyphButtonProps) {
  return (
    <Pressable
      role="button"
      accessibilityLabel={label}
      aria-pressed={isOn}
      hitSlop={4}
      onPress={onPress}
      style={({pressed}) => [styles.button, pressed && {backgroundColor: activeColor}]}
    >
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    width: GLYPH_BUTTON_SIZE,
    height: GLYPH_BUTTON_SIZE,
    borderRadius: 8,
  },
});

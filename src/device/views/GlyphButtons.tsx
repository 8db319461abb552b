import {Pressable, StyleSheet} from 'react-native';
import {GLYPH_BUTTON_SIZE, type GlyphButtonsProps} from './GlyphButtons.types';

/** The small buttons that every row of a long list has. */
export const GlyphButtons = ({buttons, activeColor}: GlyphButtonsProps) => (
  <>
    {buttons.map(({label, isOn, Glyph, look, onPress}) => (
      <Pressable
        key={label}
        role="button"
        accessibilityLabel={label}
        aria-pressed={isOn}
        hitSlop={4}
        onPress={onPress}
        style={({pressed}) => [styles.button, pressed && {backgroundColor: activeColor}]}
      >
        <Glyph {...look} />
      </Pressable>
    ))}
  </>
);

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    width: GLYPH_BUTTON_SIZE,
    height: GLYPH_BUTTON_SIZE,
    borderRadius: 8,
  },
});

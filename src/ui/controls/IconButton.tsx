import {StyleSheet} from 'react-native';
import {GeneralPressable, type GeneralPressableProps} from '../GeneralPressable';

interface IconButtonProps extends GeneralPressableProps {
  /** A glyph alone tells a screen reader nothing. */
  'aria-label': string;
  /** As large as a finger needs, without one. */
  size?: number;
}

/** A round button with its child, a glyph, in the middle. */
export function IconButton({size = 44, style, ...button}: IconButtonProps) {
  const disc = {width: size, height: size, borderRadius: size / 2};
  // As one style, whose corners the pressed look follows.
  return <GeneralPressable {...button} style={StyleSheet.flatten([styles.button, disc, style])} />;
}

const styles = StyleSheet.create({button: {alignItems: 'center', justifyContent: 'center'}});

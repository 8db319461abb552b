import {StyleSheet, Text, type ColorValue} from 'react-native';
import {GeneralPressable} from '../GeneralPressable';
import {ms, palette} from '../tokens';

export interface NoteButtonProps {
  text: string;
  color?: ColorValue;
  onPress: () => void;
}

/** What helps, below the words that say what is missing. */
export const NoteButton = ({text, color = palette.brand_1, onPress}: NoteButtonProps) => (
  <GeneralPressable style={[styles.button, {borderColor: color}]} onPress={onPress}>
    <Text style={[styles.text, {color}]}>{text}</Text>
  </GeneralPressable>
);

const styles = StyleSheet.create({
  button: {
    minHeight: 40,
    justifyContent: 'center',
    paddingHorizontal: ms(20),
    borderRadius: 20,
    borderWidth: 1,
  },
  text: {fontSize: ms(14), lineHeight: ms(22), textAlign: 'center'},
});

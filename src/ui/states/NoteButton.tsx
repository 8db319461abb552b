import {StyleSheet, Text} from 'react-native';
import {GeneralPressable} from '../GeneralPressable';
import {ms, palette} from '../tokens';

export interface NoteButtonProps {
  text: string;
  onPress: () => void;
}

/** What helps, below the words that say what is missing. */
export const NoteButton = ({text, onPress}: NoteButtonProps) => (
  <GeneralPressable style={styles.button} onPress={onPress}>
    <Text style={styles.text}>{text}</Text>
  </GeneralPressable>
);

const styles = StyleSheet.create({
  button: {
    minHeight: 40,
    justifyContent: 'center',
    paddingHorizontal: ms(20),
    borderRadius: 20,
    borderWidth: 1,
    borderColor: palette.brand_1,
  },
  text: {fontSize: ms(14), lineHeight: ms(22), textAlign: 'center', color: palette.brand_1},
});

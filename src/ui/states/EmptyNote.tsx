import {StyleSheet, Text, View} from 'react-native';
import {EVEN_LINES} from '@/device/views/evenLines';
import {useThemeContext} from '../ColorThemeProvider';
import {ms} from '../tokens';
import {NoteButton, type NoteButtonProps} from './NoteButton';

export interface EmptyNoteProps {
  text: string;
  /** Leads on from here. */
  action?: NoteButtonProps;
}

/** Stands in the middle of a list without rows, whose content must be free to grow. */
export function EmptyNote({text, action}: EmptyNoteProps) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.space}>
      <Text {...EVEN_LINES} style={[styles.text, {color: Colors.TEXT_2}]}>
        {text}
      </Text>
      {action && <NoteButton {...action} />}
    </View>
  );
}

const styles = StyleSheet.create({
  space: {flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: ms(12), padding: ms(24)},
  text: {fontSize: ms(14), lineHeight: ms(22), textAlign: 'center'},
});

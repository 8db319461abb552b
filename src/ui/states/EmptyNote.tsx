import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '../ColorThemeProvider';
import {ms} from '../tokens';

/** Stands in the middle of a list without rows, whose content must be free to grow. */
export function EmptyNote({text}: {text: string}) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.space}>
      <Text style={[styles.text, {color: Colors.TEXT_2}]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  space: {flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: ms(24)},
  text: {fontSize: ms(14), lineHeight: ms(22), textAlign: 'center'},
});

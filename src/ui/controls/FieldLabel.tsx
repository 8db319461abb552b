import {StyleSheet, Text} from 'react-native';
import {useThemeContext} from '../ColorThemeProvider';

/** Stands above a field, in line with its text. */
export function FieldLabel({text, required = false}: {text: string; required?: boolean}) {
  const {Colors} = useThemeContext();
  return (
    <Text style={[styles.label, {color: Colors.TEXT_2}]}>
      {text}
      {required && <Text style={{color: Colors.RED}}> *</Text>}
    </Text>
  );
}

const styles = StyleSheet.create({
  label: {fontSize: 16, fontWeight: '500', lineHeight: 19, width: '100%', paddingHorizontal: 16},
});

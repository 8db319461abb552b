import Search from 'lucide-react-native/icons/search';
import {StyleSheet, type TextInputProps} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {Field} from './Field';

export function SearchField(input: Omit<TextInputProps, 'style'>) {
  const {Colors} = useThemeContext();
  const magnifier = <Search size={16} color={Colors.TEXT_2} />;
  return <Field {...input} returnKeyType="search" before={magnifier} style={styles.field} />;
}

const styles = StyleSheet.create({field: {width: 320, maxWidth: '100%'}});

import Search from 'lucide-react-native/icons/search';
import {StyleSheet, type TextInputProps} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {useIsCompact} from '@/ui/useIsCompact';
import {Field} from './Field';

export function SearchField(input: Omit<TextInputProps, 'style'>) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  const magnifier = <Search size={16} color={Colors.TEXT_2} />;
  return <Field {...input} returnKeyType="search" before={magnifier} style={!isCompact && styles.wide} />;
}

const styles = StyleSheet.create({wide: {width: 320}});

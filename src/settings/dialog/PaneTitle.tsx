import {StyleSheet, Text} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';

export function PaneTitle({children}: {children: string}) {
  const {Colors} = useThemeContext();
  return (
    <Text role="heading" style={[styles.title, {color: Colors.TEXT_1}]}>
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({title: {fontSize: 28, lineHeight: 36, fontWeight: '900'}});

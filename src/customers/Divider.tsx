import {StyleSheet, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';

/** A short upright line between the things of a row. */
export function Divider() {
  const {Colors} = useThemeContext();
  return <View style={[styles.divider, {backgroundColor: Colors.BORDER_1}]} />;
}

const styles = StyleSheet.create({divider: {width: 1, height: 14}});

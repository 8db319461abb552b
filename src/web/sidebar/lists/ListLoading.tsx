import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';

/** Stands in the middle of the panel while its list is read. */
export function ListLoading() {
  const {Colors} = useThemeContext();
  return (
    <View role="status" style={styles.place}>
      <Text style={[styles.text, {color: Colors.TEXT_1}]}>加载中...</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  place: {...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center'},
  text: {fontSize: 14},
});

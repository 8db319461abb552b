import {StyleSheet, Text, View} from 'react-native';
import {palette} from '@/ui/tokens';

export function NotFoundComponent() {
  return (
    <View style={styles.page}>
      <Text style={styles.text} role="heading">
        页面未找到
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1, alignItems: 'center', justifyContent: 'center'},
  text: {fontSize: 16, color: palette.text_1},
});

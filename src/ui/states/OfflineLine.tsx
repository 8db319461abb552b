import {StyleSheet, Text, View} from 'react-native';
import {useIsOffline} from '@/core/request/connection';
import {useThemeContext} from '../ColorThemeProvider';
import {ms} from '../tokens';

/** Stands over a list that is shown as the device holds it, for as long as there is no connection. */
export function OfflineLine() {
  const {Colors} = useThemeContext();
  if (!useIsOffline()) return null;
  return (
    <View role="status" style={[styles.line, {backgroundColor: Colors.BG_3}]}>
      <Text style={[styles.text, {color: Colors.TEXT_2}]}>当前没有网络连接，恢复后会自动更新</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  line: {paddingVertical: ms(6), paddingHorizontal: ms(16), alignItems: 'center'},
  text: {fontSize: ms(12), lineHeight: ms(18), textAlign: 'center'},
});

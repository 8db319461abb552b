import {StyleSheet, Text, View, type DimensionValue} from 'react-native';
import {useIsOffline} from '@/core/request/connection';
import {useThemeContext} from '../ColorThemeProvider';
import {ms} from '../tokens';

/**
 * For a list that is shown as the device holds it, as long as there is no connection. It lies over the list's lower
 * end: on a weak line it comes and goes often, and must not move the rows under a finger.
 */
export function OfflineLine({above = 0}: {above?: DimensionValue}) {
  const {Colors} = useThemeContext();
  if (!useIsOffline()) return null;
  return (
    <View style={[styles.place, {bottom: above}]}>
      <View role="status" style={[styles.line, {backgroundColor: Colors.BG_3}]}>
        <Text style={[styles.text, {color: Colors.TEXT_1}]}>当前没有网络连接，恢复后会自动更新</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  place: {position: 'absolute', left: 0, right: 0, alignItems: 'center', pointerEvents: 'none'},
  line: {
    margin: ms(8),
    paddingVertical: ms(6),
    paddingHorizontal: ms(16),
    borderRadius: ms(16),
    boxShadow: '0 1px 6px rgba(15, 17, 21, 0.16)',
  },
  text: {fontSize: ms(12), lineHeight: ms(18), textAlign: 'center'},
});

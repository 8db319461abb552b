import {ScrollView, StyleSheet, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {TextButton} from '../parts/buttons';
import {Line} from '../parts/Line';
import type {OpsResult} from './useOps';

/** What the server said to the last operation, to be read and copied. */
export function ResultPanel({title, success, payload, onDismiss}: OpsResult & {onDismiss: () => void}) {
  const {Colors} = useThemeContext();
  const color = success ? Colors.BRAND_1 : Colors.RED;
  return (
    <View
      style={[styles.panel, {borderColor: color, backgroundColor: success ? Colors.BRAND_10 : Colors.BG_2}]}
    >
      <View style={styles.title}>
        <Line isBold color={color}>
          {title}
        </Line>
        <TextButton text="关闭" color={Colors.TEXT_2} onPress={onDismiss} />
      </View>
      <ScrollView style={[styles.box, {backgroundColor: Colors.BG_1}]}>
        <ScrollView horizontal>
          <Line selectable size={12} style={styles.payload}>
            {payload}
          </Line>
        </ScrollView>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {gap: 12, padding: 16, borderWidth: 1, borderRadius: 16},
  title: {flexDirection: 'row', justifyContent: 'space-between'},
  box: {maxHeight: 160, borderRadius: 10},
  payload: {padding: 12, fontFamily: 'monospace'},
});

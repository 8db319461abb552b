import {StyleSheet, Text} from 'react-native';
import {useThemeContext} from '../ColorThemeProvider';
import {GeneralPressable} from '../GeneralPressable';

/**
 * Stands under the rows of a list whose next page did not come. It goes while that is asked for again, so its owner
 * keeps the growing pauses of `useRetryByItself`.
 */
export function RetryLine({onRetry}: {onRetry: () => unknown}) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable role="button" hitSlop={8} onPress={() => void onRetry()} style={styles.line}>
      <Text style={[styles.text, {color: Colors.TEXT_2}]}>
        加载失败，<Text style={{color: Colors.BRAND_1}}>重试</Text>
      </Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  line: {alignSelf: 'center', paddingVertical: 6, paddingHorizontal: 12, borderRadius: 8},
  text: {fontSize: 13, lineHeight: 20},
});

import {StyleSheet, Text, View} from 'react-native';
import {GeneralPressable} from '../GeneralPressable';
import {palette} from '../tokens';

interface RetryNoticeProps {
  text: string;
  buttonText: string;
  onRetry: () => void;
}

/** Stands in the place of a page that could not be shown. */
export function RetryNotice({text, buttonText, onRetry}: RetryNoticeProps) {
  return (
    <View role="alert" style={styles.middle}>
      <Text style={styles.text}>{text}</Text>
      <GeneralPressable style={styles.button} onPress={onRetry}>
        <Text style={styles.label}>{buttonText}</Text>
      </GeneralPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  middle: {flex: 1, alignItems: 'center', justifyContent: 'center', gap: 20, padding: 24},
  text: {fontSize: 16, color: palette.text_1},
  button: {
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: 24,
    borderRadius: 22,
    backgroundColor: palette.brand_1,
  },
  label: {fontSize: 16, color: palette.white},
});

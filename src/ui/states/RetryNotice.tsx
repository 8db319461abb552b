import {StyleSheet, Text, View} from 'react-native';
import {GeneralPressable} from '@/ui/GeneralPressable';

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
  text: {fontSize: 16, color: '#2D3644'},
  button: {
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: 24,
    borderRadius: 22,
    backgroundColor: '#40D2BF',
  },
  label: {fontSize: 16, color: '#ffffff'},
});

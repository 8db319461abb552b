import {ActivityIndicator, StyleSheet, Text, View, type StyleProp, type ViewStyle} from 'react-native';
import {useThemeContext} from '../ColorThemeProvider';

interface StatusLineProps {
  text?: string;
  /** A spinner stands before the text. */
  isBusy?: boolean;
  /** The spinner stands above the text instead. */
  isStacked?: boolean;
  fontSize?: number;
  style?: StyleProp<ViewStyle>;
}

/** A quiet word on what is on its way, or on why nothing more comes. */
export function StatusLine({text, isBusy = false, isStacked = false, fontSize = 14, style}: StatusLineProps) {
  const {Colors} = useThemeContext();
  return (
    <View role="status" aria-busy={isBusy} style={[styles.line, !isStacked && styles.row, style]}>
      {isBusy && <ActivityIndicator size="small" color={Colors.BRAND_1} />}
      {!!text && <Text style={{fontSize, lineHeight: fontSize + 6, color: Colors.TEXT_2}}>{text}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  line: {alignItems: 'center', justifyContent: 'center', gap: 8},
  row: {flexDirection: 'row'},
});

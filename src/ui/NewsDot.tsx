import {StyleSheet, View, type StyleProp, type ViewStyle} from 'react-native';
import {colors} from './designTokens';

export interface NewsDotProps {
  label: string;
  style?: StyleProp<ViewStyle>;
}

export function NewsDot({label, style}: NewsDotProps) {
  return <View role="img" aria-label={label} style={[styles.dot, style]} />;
}

const styles = StyleSheet.create({
  dot: {width: 8, height: 8, borderRadius: 4, backgroundColor: colors.semantic.error[500]},
});

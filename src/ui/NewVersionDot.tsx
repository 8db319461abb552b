import {StyleSheet, View, type StyleProp, type ViewStyle} from 'react-native';
import {colors} from './designTokens';

export function NewVersionDot({style}: {style?: StyleProp<ViewStyle>}) {
  return <View role="img" aria-label="有新版本" style={[styles.dot, style]} />;
}

const styles = StyleSheet.create({
  dot: {width: 8, height: 8, borderRadius: 4, backgroundColor: colors.semantic.error[500]},
});

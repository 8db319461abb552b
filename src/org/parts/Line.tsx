import {StyleSheet, Text, type TextProps} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';

interface LineProps extends TextProps {
  size?: number;
  /** The first text colour without it. */
  color?: string;
  isMuted?: boolean;
  isBold?: boolean;
}

/** A text of these pages, whose digits are all of one width. */
export function Line({size = 14, color, isMuted, isBold, style, ...text}: LineProps) {
  const {Colors} = useThemeContext();
  const look = {
    fontSize: size,
    lineHeight: Math.round(size * 1.43),
    color: color ?? (isMuted ? Colors.TEXT_2 : Colors.TEXT_1),
  };
  return <Text {...text} style={[styles.line, look, isBold && styles.bold, style]} />;
}

const styles = StyleSheet.create({line: {fontVariant: ['tabular-nums']}, bold: {fontWeight: '600'}});

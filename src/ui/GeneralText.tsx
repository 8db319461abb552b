import {StyleSheet, Text, type StyleProp, type TextProps, type TextStyle} from 'react-native';
import {useThemeContext} from './ColorThemeProvider';
import type {DesignedColorKey} from './tokens';

interface GeneralTextProps extends Omit<TextProps, 'children' | 'style'> {
  content?: string;
  color?: DesignedColorKey | (string & {});
  size?: '14' | '16';
  style?: StyleProp<TextStyle>;
}

export function GeneralText({content, color = 'text_1', size, style, ...rest}: GeneralTextProps) {
  const {getDesignedColor} = useThemeContext();
  return (
    <Text
      {...rest}
      style={[
        {color: getDesignedColor(color)},
        size === '14' && styles.size14,
        size === '16' && styles.size16,
        style,
      ]}
    >
      {content}
    </Text>
  );
}

const styles = StyleSheet.create({
  size14: {fontSize: 14, fontWeight: '400', lineHeight: 20},
  size16: {fontSize: 16, fontWeight: '400', lineHeight: 24},
});

import type {PropsWithChildren} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {getFirstCharacter} from '@/core/text';
import {useThemeContext} from '../ColorThemeProvider';

interface InquirerAvatarProps {
  name: string | null | undefined;
  size: number;
  /** The letter of somebody without a name. */
  fallback?: string;
  color?: string;
}

/** The first letter of a name on the colour of the inbox. Its children lie over it, such as a badge. */
export function InquirerAvatar({
  name,
  size,
  fallback = 'U',
  color,
  children,
}: PropsWithChildren<InquirerAvatarProps>) {
  const {Colors} = useThemeContext();
  return (
    <View
      style={[
        styles.circle,
        {width: size, height: size, borderRadius: size / 2, backgroundColor: color ?? Colors.ALI_1},
      ]}
    >
      <Text aria-hidden style={[styles.letter, {fontSize: Math.max(12, Math.round(size * 0.4))}]}>
        {getFirstCharacter(name).toUpperCase() || fallback}
      </Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  circle: {flexShrink: 0, alignItems: 'center', justifyContent: 'center'},
  letter: {fontWeight: '600', color: '#ffffff'},
});

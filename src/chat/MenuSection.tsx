import type {PropsWithChildren} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {font, ms} from '@/ui/tokens';

interface MenuSectionProps {
  title: string;
  /** A small line right below the title. */
  hint?: string;
  isMuted?: boolean;
  gap?: number;
}

/** One subject of a chat's menus, under its heading. */
export function MenuSection({
  title,
  hint,
  isMuted = false,
  gap = ms(12),
  children,
}: PropsWithChildren<MenuSectionProps>) {
  const {Colors} = useThemeContext();
  return (
    <View style={{gap}}>
      <View>
        <Text role="heading" style={[styles.title, {color: isMuted ? Colors.TEXT_3 : Colors.TEXT_1}]}>
          {title}
        </Text>
        {hint && <Text style={[styles.hint, {color: Colors.TEXT_2}]}>{hint}</Text>}
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  title: {fontSize: font.sm, lineHeight: ms(20), fontWeight: '600'},
  hint: {fontSize: font.xs, lineHeight: ms(18)},
});

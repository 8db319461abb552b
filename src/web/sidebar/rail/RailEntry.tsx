import type {PropsWithChildren} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable, type GeneralPressableProps} from '@/ui/GeneralPressable';
import {NewVersionDot} from '@/ui/NewVersionDot';

interface RailEntryProps extends PropsWithChildren<Pick<GeneralPressableProps, 'onPress' | 'disabled'>> {
  label: string;
  color?: string;
  isActive?: boolean;
  hasDot?: boolean;
}

/** An icon, given as the child, above its word. */
export function RailEntry({
  label,
  color,
  isActive = false,
  hasDot = false,
  children,
  ...press
}: RailEntryProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable {...press} aria-label={label} aria-current={isActive && 'page'} style={styles.entry}>
      <View style={styles.icon}>{children}</View>
      <Text style={[styles.label, {color: color ?? Colors.TEXT_1}, isActive && styles.activeLabel]}>
        {label}
      </Text>
      {hasDot && <NewVersionDot style={styles.dot} />}
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  entry: {
    height: 56,
    marginHorizontal: 3,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    borderRadius: 12,
  },
  icon: {width: 28, height: 28, alignItems: 'center', justifyContent: 'center'},
  label: {fontSize: 10, lineHeight: 14, fontWeight: '400', textAlign: 'center'},
  activeLabel: {fontWeight: '700'},
  dot: {position: 'absolute', top: 8, right: 5},
});

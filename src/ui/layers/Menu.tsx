import type {ComponentType, PropsWithChildren} from 'react';
import {StyleSheet, Text, View, type StyleProp, type TextStyle} from 'react-native';
import {useThemeContext} from '../ColorThemeProvider';
import {GeneralPressable} from '../GeneralPressable';
import {palette} from '../tokens';

/** The look of what a popover holds. */
export const POPOVER_PANEL = {
  borderRadius: 12,
  backgroundColor: palette.bg_1,
  boxShadow: '0 0 0 1px rgba(15, 17, 21, 0.04), 0 6px 24px rgba(15, 17, 21, 0.14)',
} as const;

export function Menu({children}: PropsWithChildren) {
  return (
    <View role="menu" style={styles.menu}>
      {children}
    </View>
  );
}

interface MenuEntryProps extends PropsWithChildren {
  icon: ComponentType<{size?: number; color?: string; strokeWidth?: number}>;
  label: string;
  onPress: () => void;
  color?: string;
  /** As high as a finger needs, and as wide as its panel, so it stands there without a `Menu` around it. */
  isForFinger?: boolean;
  iconSize?: number;
  labelStyle?: StyleProp<TextStyle>;
  hoverType?: 'color' | 'opacity';
}

/** Its children follow the label. */
export function MenuEntry({
  icon: Icon,
  label,
  color,
  isForFinger = false,
  iconSize = isForFinger ? 18 : 16,
  labelStyle,
  children,
  ...press
}: MenuEntryProps) {
  const {Colors} = useThemeContext();
  const ink = color ?? Colors.TEXT_1;
  return (
    <GeneralPressable role="menuitem" {...press} style={isForFinger ? styles.highEntry : styles.entry}>
      <Icon size={iconSize} color={ink} strokeWidth={1.8} />
      <Text style={[styles.label, {color: ink}, labelStyle]}>{label}</Text>
      {children}
    </GeneralPressable>
  );
}

/** The larger entry of a list row's menu. */
export function RowMenuEntry(props: MenuEntryProps) {
  return <MenuEntry iconSize={20} labelStyle={styles.bold} {...props} />;
}

const entry = {flexDirection: 'row', alignItems: 'center', gap: 10} as const;

const styles = StyleSheet.create({
  menu: {padding: 6},
  entry: {...entry, height: 38, paddingHorizontal: 10, borderRadius: 8},
  highEntry: {...entry, height: 48, paddingHorizontal: 16, borderRadius: 12},
  label: {fontSize: 14},
  bold: {fontWeight: '700'},
});

import {StyleSheet, type ImageStyle, type StyleProp, type TextStyle, type ViewStyle} from 'react-native';
import {oncePer} from '@/core/oncePer';
import type {ThemeRecord} from './themes';

/** Builds a component's styles once for each theme record, however often it is drawn. */
export const createThemedStyles = <Styles extends object>(factory: (theme: ThemeRecord) => Styles) =>
  oncePer(factory);

/** One style out of several: for each key the last entry that sets it wins. */
export function mergeStyles<Style extends ViewStyle | TextStyle | ImageStyle>(
  ...entries: StyleProp<Style>[]
): Style {
  return StyleSheet.flatten(entries) as Style;
}

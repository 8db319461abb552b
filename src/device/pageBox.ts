import {StyleSheet, type StyleProp, type ViewStyle} from 'react-native';

/** The box of an embedded page. One with a height of its own must not grow, or the height would not count. */
export const pageBox = (style: StyleProp<ViewStyle>): StyleProp<ViewStyle> => [
  styles.box,
  StyleSheet.flatten(style)?.height === undefined && styles.fill,
  style,
];

const styles = StyleSheet.create({box: {overflow: 'hidden'}, fill: {flex: 1}});

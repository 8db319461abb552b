import {StyleSheet, View, type ViewProps} from 'react-native';
import {FROSTED_GLASS} from '@/device/views/frostedGlass';

export const HEADER_BAR_HEIGHT = 48;

/** The pane of glass that floats over the top of a page. */
export function HeaderBar({color, style, ...view}: ViewProps & {color: string}) {
  return <View {...view} style={[styles.bar, {backgroundColor: color}, style]} />;
}

const styles = StyleSheet.create({
  bar: {
    ...FROSTED_GLASS,
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    zIndex: 999,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    height: HEADER_BAR_HEIGHT,
    paddingHorizontal: 16,
  },
});

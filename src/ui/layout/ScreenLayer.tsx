import type {PropsWithChildren} from 'react';
import {StyleSheet, View} from 'react-native';
import {useOutOfReach} from '@/device/repairs/hiddenPage';

/**
 * One of the screens that lie over each other on a narrow page. A covered one keeps its place and what was
 * typed, out of reach of the keyboard and of screen readers.
 */
export function ScreenLayer({isCovered = false, children}: PropsWithChildren<{isCovered?: boolean}>) {
  const outOfReach = useOutOfReach(isCovered);
  return (
    <View aria-hidden={isCovered} {...outOfReach} style={StyleSheet.absoluteFill}>
      {children}
    </View>
  );
}

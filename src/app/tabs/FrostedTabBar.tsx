import {BottomTabBar, type BottomTabBarProps} from '@react-navigation/bottom-tabs';
import {useDeferredValue} from 'react';
import {StyleSheet, View} from 'react-native';
import {palette} from '@/ui/tokens';
import {shouldShowTabBar} from './tabBarVisibility';

/** Lies over the bottom of the lists; these keep their last row clear of it. */
export function FrostedTabBar(props: BottomTabBarProps) {
  const focused = props.state.routes[props.state.index];
  const isShown = !!focused && shouldShowTabBar(focused);
  // It is hidden at once, and taken down behind the screen that opens.
  const isThere = useDeferredValue(isShown) || isShown;
  if (!isThere) return null;
  return (
    <View style={[styles.bar, !isShown && styles.hidden]}>
      <BottomTabBar {...props} />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingBottom: 0,
    backgroundColor: palette.bg_1,
  },
  hidden: {display: 'none'},
});

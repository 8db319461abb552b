import {BottomTabBar, type BottomTabBarProps} from '@react-navigation/bottom-tabs';
import {StyleSheet, View} from 'react-native';
import {palette} from '@/ui/tokens';
import {shouldShowTabBar} from './tabBarVisibility';

/** Lies over the bottom of the lists; these keep their last row clear of it. */
export function FrostedTabBar(props: BottomTabBarProps) {
  const focused = props.state.routes[props.state.index];
  if (!focused || !shouldShowTabBar(focused)) return null;
  return (
    <View style={styles.bar}>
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
});

import {BottomTabBar, type BottomTabBarProps} from '@react-navigation/bottom-tabs';
import {memo, useDeferredValue} from 'react';
import {StyleSheet, View} from 'react-native';
import {palette} from '@/ui/tokens';
import {shouldShowTabBar} from './tabBarVisibility';

function isShownIn({routes, index}: BottomTabBarProps['state']): boolean {
  const focused = routes[index];
  return !!focused && shouldShowTabBar(focused);
}

/** Out of sight it stays as it was drawn last. */
const Bar = memo(BottomTabBar, (_, {state}) => !isShownIn(state));

/** Lies over the bottom of the lists; these keep their last row clear of it. */
export function FrostedTabBar(props: BottomTabBarProps) {
  const isShown = isShownIn(props.state);
  // Where the first screen has none, it is built behind that.
  const isThere = useDeferredValue(true, isShown);
  if (!isThere) return null;
  return (
    <View aria-hidden={!isShown} style={[styles.bar, !isShown && HIDDEN]}>
      <Bar {...props} />
    </View>
  );
}

/** Outside of the style sheet, as the navigator hides a covered screen: so the bar keeps its measures, too. */
const HIDDEN = {display: 'none'} as const;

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

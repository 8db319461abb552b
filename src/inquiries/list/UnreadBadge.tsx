import {StyleSheet, Text, View} from 'react-native';

import {palette} from '@/ui/tokens';

/** Lies over the upper right corner of an avatar. */
export function UnreadBadge({count, color}: {count: number; color: string}) {
  if (!(count > 0)) return null;
  return (
    <View testID="unread-badge" style={[styles.badge, {backgroundColor: color}]}>
      <Text style={styles.count}>{count > 99 ? '99+' : count}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    position: 'absolute',
    top: -4,
    right: -6,
    alignItems: 'center',
    justifyContent: 'center',
    minWidth: 20,
    height: 20,
    paddingHorizontal: 4,
    borderRadius: 10,
  },
  count: {fontSize: 12, lineHeight: 16, fontWeight: '700', color: palette.white},
});

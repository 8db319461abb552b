import {memo} from 'react';
import {StyleSheet, View} from 'react-native';
import {RewardNotices} from './RewardNotices';
import {UpdateNotice} from './UpdateNotice';

/** What waits for the user at the lower left, over the list or the page. */
export const FloatingStack = memo(function FloatingStack({isPanelShown}: {isPanelShown: boolean}) {
  return (
    <View style={[styles.stack, isPanelShown ? styles.overPanel : styles.overPage]}>
      <UpdateNotice />
      <RewardNotices />
    </View>
  );
});

const styles = StyleSheet.create({
  stack: {
    position: 'absolute',
    top: 56,
    bottom: 30,
    left: 74,
    zIndex: 100,
    justifyContent: 'flex-end',
    gap: 8,
    pointerEvents: 'box-none',
  },
  overPanel: {right: 26, maxWidth: 560},
  overPage: {width: 420},
});

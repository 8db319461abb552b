import {StyleSheet, Text, View} from 'react-native';
import {useLostSignIn} from '@/onetalk/lostSignIn';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {colors} from '@/ui/designTokens';
import {NewsDot} from '@/ui/NewsDot';
import {palette} from '@/ui/tokens';

/** Lies over the icon that leads to the inbox: a buyer has written, or the seller has to sign in to hear of any. */
export function InboxMark() {
  // What can't be opened can't be read either.
  const hasUnread = useNavigationContext(({aliInquirers}) =>
    aliInquirers.some(row => row.unread_count > 0 && row.ali_inquirer_id),
  );
  if (useLostSignIn())
    return (
      <View style={styles.badge}>
        <Text numberOfLines={1} style={styles.word}>
          未登录
        </Text>
      </View>
    );
  return hasUnread && <NewsDot label="有未读消息" style={styles.dot} />;
}

const styles = StyleSheet.create({
  dot: {position: 'absolute', top: 0, right: -2},
  // Wider than the icon, which is all the width that a word of its own would get.
  badge: {
    position: 'absolute',
    top: -5,
    right: -16,
    width: 36,
    alignItems: 'center',
    borderRadius: 7,
    backgroundColor: colors.semantic.error[500],
  },
  word: {fontSize: 9, lineHeight: 14, color: palette.white},
});

import {StyleSheet, Text} from 'react-native';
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
      <Text numberOfLines={1} style={styles.word}>
        未登录
      </Text>
    );
  return hasUnread && <NewsDot label="有未读消息" style={styles.dot} />;
}

const styles = StyleSheet.create({
  dot: {position: 'absolute', top: 0, right: -2},
  word: {
    position: 'absolute',
    top: -5,
    right: -16,
    width: 38,
    borderRadius: 7,
    overflow: 'hidden',
    fontSize: 9,
    lineHeight: 14,
    textAlign: 'center',
    color: palette.white,
    backgroundColor: colors.semantic.error[500],
  },
});

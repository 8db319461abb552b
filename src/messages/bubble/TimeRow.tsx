import {memo, use} from 'react';
import {StyleSheet} from 'react-native';
import {serverNow} from '@/core/serverClock';
import {getFirstCharacter} from '@/core/text';
import {formatRelativeOrFullTimestamp, formatUtcToLocal} from '@/core/time';
import {useOrgContext} from '@/state/org/OrgContext';
import {ms, palette} from '@/ui/tokens';
import {useNavigationContext} from '@/state/workspace/NavigationContext';
import {plainText, plainView} from '@/device/views/Plain';
import {createColoredStyles} from '@/ui/coloredStyles';
import {useIsCaptured} from '@/ui/pictures/useIsCaptured';
import {TicksContext} from '../Conversation';

interface TimeRowProps {
  createdAt: string | undefined;
  /** The question of another member, whose letter is shown. */
  hasAvatar: boolean;
}

export const TimeRow = memo(function TimeRow({createdAt, hasAvatar}: TimeRowProps) {
  const styles = useStyles();
  use(TicksContext);
  const now = new Date(serverNow());
  // A picture is looked at later.
  const label = useIsCaptured()
    ? formatUtcToLocal(createdAt, 'yyyy/mm/dd hh:MM:ss')
    : formatRelativeOrFullTimestamp(createdAt, now);
  const time = plainText({style: styles.label}, label);
  return hasAvatar ? plainView({style: styles.row}, time, <OwnerAvatar />) : time;
});

/** The letter of the organisation's member whose chat is open. The platform's staff know no member. */
function OwnerAvatar() {
  const styles = useStyles();
  const ownerId = useNavigationContext(workspace => workspace.selectedConversation?.user_id);
  const letter = useOrgContext(({members}) =>
    getFirstCharacter(members.find(member => member.user_id === ownerId)?.nickname),
  );
  return letter !== '' && plainView({style: styles.avatar}, plainText({style: styles.letter}, letter));
}

const useStyles = createColoredStyles(Colors =>
  StyleSheet.create({
    row: {flexDirection: 'row', alignItems: 'center', gap: 8},
    label: {fontSize: ms(12), lineHeight: ms(16), fontVariant: ['tabular-nums'], color: Colors.TEXT_3},
    avatar: {
      alignItems: 'center',
      justifyContent: 'center',
      width: 36,
      height: 36,
      borderRadius: 18,
      backgroundColor: Colors.BRAND_1,
    },
    letter: {fontSize: 16, fontWeight: '700', color: palette.white},
  }),
);

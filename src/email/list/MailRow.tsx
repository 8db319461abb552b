import {memo, useMemo} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import type {EmailMessage} from '@/api/email';
import {useTimeLabel} from '@/core/clock';
import {formatEmailTimestamp} from '@/core/time';
import {useEmailContext} from '@/state/email/EmailProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {palette} from '@/ui/tokens';
import {MailAvatar} from '../MailAvatar';
import {MAIL_RED} from '../mailColors';
import {getSenderName} from '../sender';
import {subjectOf} from '../subject';

export const ROW_HEIGHT = 72;

const NO_PREVIEW = '此邮件没有文字内容，请点击查看更多邮件内容详情。';
// Three lines have to fit a row of fixed height.
const LINE = {numberOfLines: 1, maxFontSizeMultiplier: 1.15} as const;

interface MailRowProps {
  mail: EmailMessage;
  /** Beside the open mail, where its row is marked. */
  isInPanel: boolean;
  onOpen: (mail: EmailMessage) => void;
}

export const MailRow = memo(function MailRow({mail, isInPanel, onOpen}: MailRowProps) {
  const {Colors} = useThemeContext();
  const isSelected = useEmailContext(email => isInPanel && email.selectedEmailId === mail.id);
  const sender = useMemo(() => getSenderName(mail), [mail]);
  const isUnread = mail.is_seen === false;
  const time = useTimeLabel(() => formatEmailTimestamp(isInPanel ? mail.internaldate : mail.date));

  return (
    <GeneralPressable
      aria-current={isSelected || undefined}
      onPress={() => onOpen(mail)}
      style={[styles.row, isSelected && {backgroundColor: Colors.BG_HOVER}]}
    >
      <MailAvatar
        name={sender}
        hasLetter={mail.from !== '' && sender !== ''}
        size={isInPanel ? 40 : 48}
        color={mail.from_avatar?.color}
      >
        {isUnread && <View role="img" aria-label="未读" style={styles.dot} />}
      </MailAvatar>
      <View style={[styles.lines, {borderColor: Colors.BORDER_1}]}>
        <View style={styles.firstLine}>
          <Text {...LINE} style={[styles.sender, {color: Colors.TEXT_1}, isUnread && styles.unread]}>
            {sender}
          </Text>
          <Text {...LINE} style={[styles.time, {color: Colors.TEXT_2}]}>
            {time}
          </Text>
        </View>
        <Text {...LINE} style={[styles.line, {color: Colors.TEXT_1}]}>
          {subjectOf(mail)}
        </Text>
        <Text {...LINE} style={[styles.line, {color: Colors.TEXT_2}]}>
          {mail.preview || NO_PREVIEW}
        </Text>
      </View>
    </GeneralPressable>
  );
});

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: 12, height: ROW_HEIGHT, paddingLeft: 16},
  dot: {
    position: 'absolute',
    top: -1,
    right: -1,
    width: 12,
    height: 12,
    borderRadius: 6,
    borderWidth: 2,
    borderColor: palette.white,
    backgroundColor: MAIL_RED,
  },
  lines: {
    flex: 1,
    alignSelf: 'stretch',
    justifyContent: 'center',
    paddingRight: 16,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  firstLine: {flexDirection: 'row', alignItems: 'center', gap: 8},
  sender: {flex: 1, fontSize: 15, lineHeight: 21, fontWeight: '500', textAlign: 'left'},
  unread: {fontWeight: '700'},
  time: {maxWidth: '45%', fontSize: 12, lineHeight: 16},
  line: {fontSize: 13, lineHeight: 18, textAlign: 'left'},
});

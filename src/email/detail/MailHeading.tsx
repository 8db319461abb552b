import {useMemo} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import type {EmailMessageDetail} from '@/api/email';
import {useTimeLabel} from '@/core/clock';
import {formatEmailTimestamp} from '@/core/time';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {MailAvatar} from '../MailAvatar';
import {splitSender} from '../sender';
import {subjectOf} from '../subject';

/** Who wrote, when, and about what. */
export function MailHeading({mail}: {mail: EmailMessageDetail}) {
  const {Colors} = useThemeContext();
  const {from, internaldate} = mail;
  const {name, address} = useMemo(() => splitSender(from), [from]);
  const time = useTimeLabel(() => formatEmailTimestamp(internaldate));
  return (
    <>
      <View style={[styles.band, {backgroundColor: Colors.BG_2}]}>
        <MailAvatar name={name} size={40} />
        <View style={styles.sender}>
          <Text selectable style={[styles.name, {color: Colors.TEXT_1}]}>
            {name}
          </Text>
          <Text selectable style={[styles.small, {color: Colors.TEXT_2}]}>
            {address}
          </Text>
        </View>
        <Text numberOfLines={1} style={[styles.small, styles.time, {color: Colors.TEXT_2}]}>
          {time}
        </Text>
      </View>
      <View style={[styles.subjectRow, {borderColor: Colors.BORDER_1}]}>
        <Text selectable style={[styles.subject, {color: Colors.TEXT_1}]}>
          {subjectOf(mail)}
        </Text>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  band: {flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingVertical: 12},
  sender: {flex: 1},
  name: {fontSize: 15, lineHeight: 22, fontWeight: '600'},
  small: {fontSize: 12, lineHeight: 18},
  time: {maxWidth: '40%'},
  subjectRow: {paddingHorizontal: 16, paddingVertical: 12, borderBottomWidth: StyleSheet.hairlineWidth},
  subject: {fontSize: 17, lineHeight: 24, fontWeight: '600'},
});

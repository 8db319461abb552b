import {useMemo} from 'react';
import {ScrollView, StyleSheet, Text} from 'react-native';
import type {EmailMessageDetail} from '@/api/email';
import {ForeignHtml} from '@/device/views/ForeignHtml';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {bodyOf} from './bodyOf';

export function MailBody({mail, isWhole}: {mail: EmailMessageDetail; isWhole: boolean}) {
  const {page, text} = useMemo(() => bodyOf(mail), [mail]);
  if (page) return <ForeignHtml html={page} label="邮件正文" isWhole={isWhole} />;
  if (!text) return <EmptyNote text="此邮件没有文字内容" />;
  const words = (
    <Text selectable style={styles.text}>
      {text}
    </Text>
  );
  return isWhole ? words : <ScrollView style={styles.scroller}>{words}</ScrollView>;
}

const styles = StyleSheet.create({
  scroller: {flex: 1},
  text: {padding: 16, fontSize: 15, lineHeight: 22, color: '#1f2937'},
});

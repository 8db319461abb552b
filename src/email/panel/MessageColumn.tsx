import {useCallback} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import type {EmailMessage} from '@/api/email';
import {decodeImapUtf7} from '@/core/text';
import {followOpened} from '@/device/repairs/followOpened';
import {useEmailContext} from '@/state/email/EmailProvider';
import {shownRefusal} from '@/state/email/pages';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {EmptyState} from '@/ui/states/EmptyState';
import {StatusLine} from '@/ui/states/StatusLine';
import {ListEnd} from '../list/ListEnd';
import {MailRefusal} from '../list/MailRefusal';
import {MailRows} from '../list/MailRows';
import {useOpenFolder, useRowsPhase} from '../list/useOpenFolder';

interface MessageColumnProps {
  isLoadingFolders: boolean;
  onUnbind: () => void;
}

export function MessageColumn({isLoadingFolders, onUnbind}: MessageColumnProps) {
  const {Colors} = useThemeContext();
  const refusal = useEmailContext(shownRefusal);
  const open = useOpenFolder();
  const {folder, mails, hasMore} = open;
  const name = folder ? decodeImapUtf7(folder.name) : '邮件';
  return (
    <View style={styles.column}>
      <Text
        role="heading"
        numberOfLines={1}
        style={[styles.title, {color: Colors.TEXT_1, borderColor: Colors.BORDER_1}]}
      >
        {mails.length > 0 ? `${name} (${mails.length}${hasMore ? '+' : ''})` : name}
      </Text>
      <MailRefusal refusal={refusal} onHelp={onUnbind} helpText="解绑邮箱" />
      {mails.length > 0 ? <Mails {...open} /> : <NoMails isLoading={open.isLoading || isLoadingFolders} />}
    </View>
  );
}

function Mails({listKey, mails, isLoading, further, hasMore}: ReturnType<typeof useOpenFolder>) {
  const selectMail = useEmailContext(email => email.setSelectedEmailId);
  const open = useCallback(
    (mail: EmailMessage) => {
      selectMail(mail.id);
      followOpened();
    },
    [selectMail],
  );
  return (
    <MailRows
      key={listKey}
      listKey={listKey}
      isInPanel
      mails={mails}
      isReplacing={isLoading}
      mayLoadMore={hasMore === true && further !== 'coming' && !isLoading}
      endWithin={0.5}
      footer={
        <ListEnd
          waiting={<StatusLine fontSize={13} text="加载更多..." isBusy />}
          end={<StatusLine fontSize={13} text="没有更多了" />}
        />
      }
      onOpen={open}
    />
  );
}

function NoMails({isLoading}: {isLoading: boolean}) {
  const hasAccount = useEmailContext(email => email.selectedEmailAccount !== null);
  const hasChoice = useEmailContext(email => email.emailAccounts.length > 0);
  const areAccountsKnown = useEmailContext(email => email.accountsPhase === 'read');
  const again = useRowsPhase();
  if (isLoading) return <StatusLine isBusy isStacked text="加载中..." fontSize={13} style={styles.waiting} />;
  if (hasAccount) return <EmptyState {...again} text="暂无邮件" />;
  // Beside it the column of mailboxes tells that they are not known.
  if (!areAccountsKnown) return null;
  return <EmptyNote text={hasChoice ? '请选择邮箱查看邮件' : '暂无邮箱，请先添加邮箱'} />;
}

const styles = StyleSheet.create({
  column: {flex: 1, minWidth: 240},
  title: {
    flexShrink: 0,
    paddingHorizontal: 16,
    fontSize: 15,
    lineHeight: 40,
    fontWeight: '600',
    borderBottomWidth: 1,
  },
  waiting: {flex: 1},
});

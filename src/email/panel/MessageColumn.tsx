import {StyleSheet, Text, View} from 'react-native';
import {decodeImapUtf7} from '@/core/text';
import {useEmailContext} from '@/state/email/EmailProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {EmptyState} from '@/ui/states/EmptyState';
import {RetryLine} from '@/ui/states/RetryLine';
import {StatusLine} from '@/ui/states/StatusLine';
import {MailRows} from '../list/MailRows';
import {useOpenFolder, useRowsPhase} from '../list/useOpenFolder';

export function MessageColumn({isLoadingFolders}: {isLoadingFolders: boolean}) {
  const {Colors} = useThemeContext();
  const openEmail = useEmailContext(email => email.openEmail);
  const loadMoreEmails = useEmailContext(email => email.loadMoreEmails);
  const {folder, listKey, mails, isLoading, isLoadingMore, hasMore, isCutOff} = useOpenFolder();
  const hasAccount = useEmailContext(email => email.selectedEmailAccount !== null);
  const accountsPhase = useEmailContext(email => email.accountsPhase);
  const hasChoice = useEmailContext(email => email.emailAccounts.length > 0);
  const {phase, readAgain} = useRowsPhase();
  const name = folder ? decodeImapUtf7(folder.name) : '邮件';
  const footer = isLoadingMore ? (
    <StatusLine fontSize={13} text="加载更多..." isBusy />
  ) : isCutOff ? (
    <RetryLine onRetry={loadMoreEmails} />
  ) : (
    !hasMore && <StatusLine fontSize={13} text="没有更多了" />
  );

  return (
    <View style={styles.column}>
      <Text
        role="heading"
        numberOfLines={1}
        style={[styles.title, {color: Colors.TEXT_1, borderColor: Colors.BORDER_1}]}
      >
        {mails.length > 0 ? `${name} (${mails.length}${hasMore ? '+' : ''})` : name}
      </Text>
      {(isLoading || isLoadingFolders) && mails.length === 0 ? (
        <StatusLine isBusy isStacked text="加载中..." fontSize={13} style={styles.waiting} />
      ) : !hasAccount ? (
        // Beside it the column of mailboxes tells whether they are known.
        accountsPhase === 'read' && (
          <EmptyNote text={hasChoice ? '请选择邮箱查看邮件' : '暂无邮箱，请先添加邮箱'} />
        )
      ) : mails.length === 0 ? (
        <EmptyState phase={phase} text="暂无邮件" onRetry={readAgain} />
      ) : (
        <MailRows
          key={listKey}
          listKey={listKey}
          isInPanel
          mails={mails}
          isReplacing={isLoading}
          mayLoadMore={hasMore && !isLoading && !isLoadingMore}
          endWithin={0.5}
          footer={footer}
          onOpen={openEmail}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: {flex: 1, minWidth: 320},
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

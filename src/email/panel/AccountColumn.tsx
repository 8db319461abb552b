import Plus from 'lucide-react-native/icons/plus';
import type {Dispatch, SetStateAction} from 'react';
import {ScrollView, StyleSheet, Text, View} from 'react-native';
import type {EmailAccount} from '@/api/email';
import {failureText, thrownRefusalText} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import {useEmailContext} from '@/state/email/EmailProvider';
import {useShown} from '@/state/freshness/useShown';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {EmptyState} from '@/ui/states/EmptyState';
import {MAX_MAILBOXES, useMailboxForm} from '../accounts/useMailboxForm';
import {unbindingQuestion, useUnbinding} from '../accounts/useUnbinding';
import {MAIL_BLUE, MAIL_RED} from '../mailColors';
import {AccountBlock} from './AccountBlock';
import {AddMailboxDialog} from './AddMailboxDialog';
import {PanelDialog} from './PanelDialog';

interface AccountColumnProps {
  /** Above the messages instead of beside them. */
  isStacked: boolean;
  loadFolders: (account: EmailAccount) => unknown;
  /** The mailbox that the user is being asked about. */
  toUnbind: EmailAccount | null;
  setToUnbind: Dispatch<SetStateAction<EmailAccount | null>>;
}

export function AccountColumn({isStacked, loadFolders, toUnbind, setToUnbind}: AccountColumnProps) {
  const {Colors} = useThemeContext();
  const accounts = useEmailContext(email => email.emailAccounts);
  const phase = useEmailContext(email => email.accountsPhase);
  const refreshAccounts = useEmailContext(email => email.refreshEmailAccounts);
  const selectedId = useEmailContext(email => email.selectedEmailAccount?.id);
  const areFoldersKnown = useEmailContext(email => email.foldersPhase === 'read');
  const selectAccount = useEmailContext(email => email.setSelectedEmailAccount);
  useShown('mailboxes');

  const form = useMailboxForm({
    added: () => showToast('邮箱已添加', 'success'),
    failed(error) {
      console.error('Add email error:', error);
      showToast(thrownRefusalText(error, '添加邮箱失败，请稍后重试'), 'error');
    },
  });
  const {isUnbinding, unbind} = useUnbinding({
    removed(account) {
      setToUnbind(asked => (asked === account ? null : asked));
      showToast('邮箱已解绑', 'success');
    },
    failed: error => showToast(`解绑失败: ${failureText(error)}`, 'error'),
  });

  function choose(account: EmailAccount) {
    // The same mailbox once more is the second try for folders that did not come.
    if (account.id === selectedId && areFoldersKnown) return;
    void selectAccount(account);
    loadFolders(account);
  }

  return (
    <View style={[isStacked ? styles.band : styles.column, {borderColor: Colors.BORDER_1}]}>
      <Text role="heading" style={[styles.title, {color: Colors.TEXT_2}]}>
        {phase === 'read' ? `已绑定的邮箱 (${accounts.length}/${MAX_MAILBOXES})` : '已绑定的邮箱'}
      </Text>
      <ScrollView style={styles.scroller} contentContainerStyle={styles.accounts}>
        {phase !== 'read' && accounts.length === 0 && (
          <EmptyState phase={phase} text="" onRetry={refreshAccounts} />
        )}
        {accounts.map(account => (
          <AccountBlock
            key={account.id}
            account={account}
            isSelected={account.id === selectedId}
            onChoose={() => choose(account)}
            onUnbind={() => setToUnbind(account)}
          />
        ))}
      </ScrollView>
      {accounts.length < MAX_MAILBOXES && (
        <GeneralPressable onPress={form.open} style={styles.add}>
          <Plus size={16} color={MAIL_BLUE} />
          <Text style={styles.addText}>添加邮箱</Text>
        </GeneralPressable>
      )}
      <AddMailboxDialog form={form} />
      <PanelDialog
        visible={!!toUnbind}
        title="解绑邮箱"
        action={{
          text: '解绑',
          color: MAIL_RED,
          isWorking: isUnbinding,
          onPress: () => toUnbind && unbind(toUnbind),
        }}
        onClose={() => setToUnbind(null)}
      >
        <Text style={[styles.question, {color: Colors.TEXT_1}]}>
          {toUnbind && unbindingQuestion(toUnbind)}
        </Text>
      </PanelDialog>
    </View>
  );
}

const styles = StyleSheet.create({
  column: {width: 180, borderRightWidth: 1},
  band: {maxHeight: '45%', borderBottomWidth: 1},
  title: {flexShrink: 0, paddingHorizontal: 14, fontSize: 12, lineHeight: 40},
  // No higher than its rows, so that the button follows them.
  scroller: {flexGrow: 0},
  accounts: {gap: 4, paddingHorizontal: 8},
  add: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    height: 36,
    margin: 8,
    borderRadius: 8,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: MAIL_BLUE,
  },
  addText: {fontSize: 13, color: MAIL_BLUE},
  question: {fontSize: 14, lineHeight: 22},
});

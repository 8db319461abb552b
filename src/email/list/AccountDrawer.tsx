import type {EmailAccount} from '@/api/email';
import {useEmailContext} from '@/state/email/EmailProvider';
import {EmptyState} from '@/ui/states/EmptyState';
import {MailAvatar} from '../MailAvatar';
import {DrawerChoice, TopDrawer} from './TopDrawer';

interface AccountDrawerProps {
  isOpen: boolean;
  loadFolders: (account: EmailAccount) => unknown;
  onManage: () => void;
  onClose: () => void;
}

export function AccountDrawer({isOpen, loadFolders, onManage, onClose}: AccountDrawerProps) {
  const accounts = useEmailContext(email => email.emailAccounts);
  const phase = useEmailContext(email => email.accountsPhase);
  const refreshAccounts = useEmailContext(email => email.refreshEmailAccounts);
  const selectedId = useEmailContext(email => email.selectedEmailAccount?.id);
  const areFoldersKnown = useEmailContext(email => email.foldersPhase === 'read');
  const selectAccount = useEmailContext(email => email.setSelectedEmailAccount);

  function choose(account: EmailAccount) {
    onClose();
    // The same mailbox once more is the second try for folders that did not come.
    if (account.id === selectedId && !areFoldersKnown) loadFolders(account);
    void selectAccount(account);
  }

  return (
    <TopDrawer isOpen={isOpen} maxHeight={358} onClose={onClose}>
      {accounts.map(account => (
        <DrawerChoice
          key={account.id}
          text={account.email}
          isChosen={account.id === selectedId}
          avatar={<MailAvatar name={account.email} size={36} />}
          onPress={() => choose(account)}
        />
      ))}
      {accounts.length === 0 && (
        <EmptyState
          phase={phase}
          text="暂无邮箱"
          action={{text: '管理邮箱', onPress: onManage}}
          onRetry={refreshAccounts}
        />
      )}
    </TopDrawer>
  );
}

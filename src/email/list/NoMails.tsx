import {useEmailContext} from '@/state/email/EmailProvider';
import {EmptyState} from '@/ui/states/EmptyState';
import {useRowsPhase} from './useOpenFolder';

interface NoMailsProps {
  onChooseAccount: () => void;
  onManage: () => void;
}

/** Stands where a phone's list has no rows, and leads to a mailbox that has some. */
export function NoMails({onChooseAccount, onManage}: NoMailsProps) {
  const isChosen = useEmailContext(email => email.selectedEmailAccount !== null);
  const hasChoice = useEmailContext(email => email.emailAccounts.length > 0);
  const again = useRowsPhase();
  if (isChosen) return <EmptyState {...again} text="暂无邮件" />;
  if (!hasChoice)
    return <EmptyState {...again} text="暂无邮箱" action={{text: '管理邮箱', onPress: onManage}} />;
  const choose = {text: '选择邮箱', onPress: onChooseAccount};
  return <EmptyState {...again} text="请选择邮箱查看邮件" action={choose} />;
}

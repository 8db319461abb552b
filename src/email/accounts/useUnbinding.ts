import type {EmailAccount} from '@/api/email';
import {useEmailContext} from '@/state/email/EmailProvider';
import {useOneAtATime} from '@/ui/useOneAtATime';

interface Tell {
  removed: (account: EmailAccount) => void;
  failed: (error: unknown) => void;
}

export const unbindingQuestion = ({email}: EmailAccount): string =>
  `确定要解绑邮箱 “${email}” 吗？邮箱及其中的邮件不受影响，只是不再显示在这里。之后可以重新绑定。`;

export function useUnbinding(tell: Tell) {
  const removeEmailAccount = useEmailContext(email => email.removeEmailAccount);
  const [isUnbinding, runAlone] = useOneAtATime();
  const unbind = (account: EmailAccount) =>
    runAlone(() => removeEmailAccount(account.id).then(() => tell.removed(account), tell.failed));
  return {isUnbinding, unbind};
}

import type {EmailAccount} from '@/api/email';
import {useEmailContext} from '@/state/email/EmailProvider';
import {useOneAtATime} from '@/ui/useOneAtATime';

interface Tell {
  removed: (account: EmailAccount) => void;
  failed: (error: unknown) => void;
}

export function useUnbinding(tell: Tell) {
  const removeEmailAccount = useEmailContext(email => email.removeEmailAccount);
  const [isUnbinding, runAlone] = useOneAtATime();
  const unbind = (account: EmailAccount) =>
    runAlone(() => removeEmailAccount(account.id).then(() => tell.removed(account), tell.failed));
  return {isUnbinding, unbind};
}

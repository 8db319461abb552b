import type {EmailAccount} from '@/api/email';
import {useEmailContext} from '@/state/email/EmailProvider';
import {useOneAtATime} from '@/ui/useOneAtATime';

export function useUnbinding(tell: {removed: () => void; failed: (error: unknown) => void}) {
  const removeEmailAccount = useEmailContext(email => email.removeEmailAccount);
  const [isUnbinding, runAlone] = useOneAtATime();
  const unbind = ({id}: EmailAccount) =>
    runAlone(() => removeEmailAccount(id).then(tell.removed, tell.failed));
  return {isUnbinding, unbind};
}

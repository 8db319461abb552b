import {useState} from 'react';
import type {EmailAccount} from '@/api/email';
import {useEmailContext} from '@/state/email/EmailProvider';

export function useUnbinding(tell: {removed: () => void; failed: (error: unknown) => void}) {
  const removeEmailAccount = useEmailContext(email => email.removeEmailAccount);
  const [isUnbinding, setIsUnbinding] = useState(false);

  async function unbind({id}: EmailAccount) {
    setIsUnbinding(true);
    await removeEmailAccount(id).then(tell.removed, tell.failed);
    setIsUnbinding(false);
  }
  return {isUnbinding, unbind};
}

import {useEffect, useState} from 'react';
import {getEmailMessageDetailNew, type EmailMessageDetail} from '@/api/email';
import {takeAnswer} from '@/core/takeAnswer';
import {useEmailContext} from '@/state/email/EmailProvider';

/** The selected message with its body. No other is ever given under its id. */
export function useOpenMail(): {id: number | null; mail?: EmailMessageDetail; isLoading: boolean} {
  const id = useEmailContext(email =>
    email.selectedEmailAccount && email.selectedEmailFolder ? email.selectedEmailId : null,
  );
  const [answer, setAnswer] = useState<{id: number; mail?: EmailMessageDetail}>();
  if (answer && answer.id !== id) setAnswer(undefined);

  useEffect(() => {
    if (id === null) return;
    const request = getEmailMessageDetailNew(id, {include_body: true}).catch(
      error => void console.error('[Email] Failed to load message', id, error),
    );
    return takeAnswer(request, mail => setAnswer({id, mail}));
  }, [id]);

  return {id, mail: answer?.mail, isLoading: id !== null && !answer};
}

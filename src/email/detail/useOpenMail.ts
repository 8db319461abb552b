import {useEffect, useEffectEvent, useState} from 'react';
import {getEmailMessageDetailNew, type EmailMessageDetail} from '@/api/email';
import type {LoadPhase} from '@/core/loadPhase';
import {takeAnswer} from '@/core/takeAnswer';
import {useEmailContext} from '@/state/email/EmailProvider';
import {keepFresh} from '@/state/freshness/freshness';

interface OpenMail {
  id: number | null;
  mail?: EmailMessageDetail;
  phase: LoadPhase;
  readAgain: () => void;
}

/** The selected message with its body. No other is ever given under its id. */
export function useOpenMail(): OpenMail {
  const id = useEmailContext(email =>
    email.selectedEmailAccount && email.selectedEmailFolder ? email.selectedEmailId : null,
  );
  const [answer, setAnswer] = useState<{id: number; mail?: EmailMessageDetail}>();
  const [tries, setTries] = useState(0);
  if (answer && answer.id !== id) setAnswer(undefined);

  useEffect(() => {
    if (id === null) return;
    const request = getEmailMessageDetailNew(id, {include_body: true}).catch(
      error => void console.error('[Email] Failed to load message', id, error),
    );
    return takeAnswer(request, mail => setAnswer({id, mail}));
  }, [id, tries]);

  const hasFailed = answer !== undefined && !answer.mail;
  const readAgain = () => {
    setAnswer(undefined);
    setTries(count => count + 1);
  };
  const retryFailed = useEffectEvent(() => hasFailed && readAgain());
  useEffect(() => keepFresh('failedLoads', () => retryFailed()), []);

  return {
    id,
    mail: answer?.mail,
    phase: id === null || answer?.mail ? 'read' : hasFailed ? 'failed' : 'unread',
    readAgain,
  };
}

import {useEffect, useEffectEvent, useState} from 'react';
import {getEmailMessageDetailNew, type EmailMessageDetail} from '@/api/email';
import {isMissing} from '@/api/results';
import type {LoadPhase} from '@/core/loadPhase';
import {takeAnswer} from '@/core/takeAnswer';
import {useEmailContext} from '@/state/email/EmailProvider';
import {keepFresh} from '@/state/freshness/freshness';

interface Answer {
  id: number;
  mail?: EmailMessageDetail;
  /** It was deleted or moved since the list was read. */
  isGone?: boolean;
}

interface OpenMail extends Omit<Answer, 'id'> {
  id: number | null;
  phase: LoadPhase;
  readAgain: () => void;
}

/** The selected message with its body. No other is ever given under its id. */
export function useOpenMail(): OpenMail {
  const id = useEmailContext(email =>
    email.selectedEmailAccount && email.selectedEmailFolder ? email.selectedEmailId : null,
  );
  const forgetEmail = useEmailContext(email => email.forgetEmail);
  const [answer, setAnswer] = useState<Answer>();
  const [tries, setTries] = useState(0);
  if (answer && answer.id !== id) setAnswer(undefined);

  useEffect(() => {
    if (id === null) return;
    const request = getEmailMessageDetailNew(id, {include_body: true}).then(
      mail => ({id, mail}),
      error => {
        console.error('[Email] Failed to load message', id, error);
        const isGone = isMissing(error);
        if (isGone) void forgetEmail(id);
        return {id, isGone};
      },
    );
    return takeAnswer(request, setAnswer);
  }, [id, tries, forgetEmail]);

  const {mail, isGone} = answer ?? {};
  const hasFailed = answer !== undefined && !mail && !isGone;
  const readAgain = () => {
    setAnswer(undefined);
    setTries(count => count + 1);
  };
  const retryFailed = useEffectEvent(() => hasFailed && readAgain());
  useEffect(() => keepFresh('failedLoads', () => retryFailed()), []);

  const phase = hasFailed ? 'failed' : id === null || answer ? 'read' : 'unread';
  return {id, mail, isGone, phase, readAgain};
}

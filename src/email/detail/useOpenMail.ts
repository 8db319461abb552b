import {useEffect} from 'react';
import type {EmailMessageDetail} from '@/api/email';
import {isMissing} from '@/api/results';
import type {LoadPhase} from '@/core/loadPhase';
import {useAnswer} from '@/core/useAnswer';
import {useEmailContext} from '@/state/email/EmailProvider';
import {refusalOf} from '@/state/email/pages';

interface OpenMail {
  id: number | null;
  mail?: EmailMessageDetail;
  /** It was deleted or moved since the list was read. */
  isGone: boolean;
  /** Why its server does not give it. */
  refusal: string;
  phase: LoadPhase;
  readAgain: () => Promise<void>;
}

/** The selected message with its body. No other is ever given under its id. */
export function useOpenMail(): OpenMail {
  const id = useEmailContext(email =>
    email.selectedEmailAccount && email.selectedEmailFolder ? email.selectedEmailId : null,
  );
  const readEmail = useEmailContext(email => email.readEmail);
  const {
    data: mail,
    failure,
    ...answer
  } = useAnswer(id, id !== null && (() => readEmail(id)), `[Email] Failed to load message ${id}`);
  const noteEmailSeen = useEmailContext(email => email.noteEmailSeen);
  // Whoever has left before its text came has not seen it.
  useEffect(() => {
    if (mail && id !== null) void noteEmailSeen(id);
  }, [id, mail, noteEmailSeen]);

  const isGone = isMissing(failure);
  const refusal = failure && !isGone ? refusalOf(failure) : '';
  return {id, mail, isGone, refusal, ...answer, phase: id === null || isGone ? 'read' : answer.phase};
}

import type {EmailMessageDetail} from '@/api/email';
import {isMissing} from '@/api/results';
import type {LoadPhase} from '@/core/loadPhase';
import {useAnswer} from '@/core/useAnswer';
import {useEmailContext} from '@/state/email/EmailProvider';

interface OpenMail {
  id: number | null;
  mail?: EmailMessageDetail;
  /** It was deleted or moved since the list was read. */
  isGone: boolean;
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
  const isGone = isMissing(failure);
  return {id, mail, isGone, ...answer, phase: id === null || isGone ? 'read' : answer.phase};
}

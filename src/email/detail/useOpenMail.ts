import {useCallback, useEffect, useEffectEvent, useState} from 'react';
import {getEmailMessageDetailNew, type EmailMessageDetail} from '@/api/email';
import {isMissing} from '@/api/results';
import type {LoadPhase} from '@/core/loadPhase';
import {takeAnswer} from '@/core/questions';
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
  readAgain: () => Promise<void>;
}

/** The selected message with its body. No other is ever given under its id. */
export function useOpenMail(): OpenMail {
  const id = useEmailContext(email =>
    email.selectedEmailAccount && email.selectedEmailFolder ? email.selectedEmailId : null,
  );
  const forgetEmail = useEmailContext(email => email.forgetEmail);
  const [answer, setAnswer] = useState<Answer>();
  if (answer && answer.id !== id) setAnswer(undefined);

  const read = useCallback(
    async (asked: number): Promise<Answer> => {
      try {
        return {id: asked, mail: await getEmailMessageDetailNew(asked, {include_body: true})};
      } catch (error) {
        console.error('[Email] Failed to load message', asked, error);
        const isGone = isMissing(error);
        if (isGone) void forgetEmail(asked);
        return {id: asked, isGone};
      }
    },
    [forgetEmail],
  );
  useEffect(() => (id === null ? undefined : takeAnswer(read(id), setAnswer)), [id, read]);

  const {mail, isGone} = answer ?? {};
  const hasFailed = answer !== undefined && !mail && !isGone;
  async function readAgain() {
    if (id === null) return;
    const next = await read(id);
    setAnswer(held => (held?.id === id && !held.mail ? next : held));
  }
  const retryFailed = useEffectEvent(() => hasFailed && readAgain());
  useEffect(() => keepFresh('failedLoads', () => retryFailed()), []);

  const phase = hasFailed ? 'failed' : id === null || answer ? 'read' : 'unread';
  return {id, mail, isGone, phase, readAgain};
}

import {useEffect, useEffectEvent, useState} from 'react';
import type {LoadPhase} from './loadPhase';
import {takeAnswer} from './questions';

interface Held<Data> {
  subject: unknown;
  phase: LoadPhase;
  data?: Data;
  failure?: unknown;
  /** The place of the question that was answered, among all. */
  asked: number;
}

let questions = 0;

/**
 * What a screen reads for itself. It belongs to its subject alone, from the first frame after another one was chosen.
 * While no function is given nothing is read, and what has been read stays.
 */
export function useAnswer<Data>(
  subject: unknown,
  read: (() => Promise<Data>) | false | undefined,
  logLine?: string,
): Omit<Held<Data>, 'subject' | 'asked'> & {readAgain: () => Promise<void>} {
  const nothing: Held<Data> = {subject, phase: 'unread', asked: 0};
  const [held, setHeld] = useState(nothing);
  if (held.subject !== subject) setHeld(nothing);

  async function ask(): Promise<Held<Data>> {
    if (!read) return held;
    const asked = ++questions;
    try {
      return {subject, phase: 'read', data: await read(), asked};
    } catch (failure) {
      if (logLine) console.error(logLine, failure);
      return {subject, phase: 'failed', failure, asked: 0};
    }
  }
  const askFirst = useEffectEvent(ask);
  const isWanted = Boolean(read) && held.phase === 'unread';
  useEffect(() => (isWanted ? takeAnswer(askFirst(), setHeld) : undefined), [isWanted, subject]);

  async function readAgain() {
    const next = await ask();
    // What was read stays when it can't be read again, or an older question is answered after it.
    setHeld(now =>
      now.subject === subject && (next.asked > now.asked || now.phase === 'failed') ? next : now,
    );
  }
  return {...held, readAgain};
}

import {ruleOf, type Fact, type Moment} from './readAgain';

export interface MomentDetails {
  /** With "returned": how long the app was out of sight. */
  awayMs?: number;
  /** With "answerEnded". */
  chatId?: number | string;
  /** With "answerEnded": the companies that the question was about. */
  companyIds?: readonly number[];
  /** When it was, which may lie back: whoever has read the fact since need not read it again. */
  at?: number;
}

type Reader = (details: MomentDetails) => unknown;

const readers = new Set<{fact: Fact; read: Reader}>();
const screens: Fact[] = [];
const due = new Map<Fact, MomentDetails>();

function readAgain(fact: Fact, details: MomentDetails): void {
  due.delete(fact);
  for (const reader of readers) if (reader.fact === fact) reader.read(details);
}

/** Hands over how a fact is read again. The result ends that. Who has no session, or never read the fact, reads nothing. */
export function keepFresh(fact: Fact, read: Reader): () => void {
  const entry = {fact, read};
  readers.add(entry);
  return () => readers.delete(entry);
}

/** Says that something has happened; what the table names for it is read again. */
export function tellMoment(moment: Moment, details: MomentDetails = {}): void {
  const timed = {at: Date.now(), ...details};
  for (const fact of new Set([...readers].map(reader => reader.fact))) {
    const {at, awayForMs = 0, whileShown} = ruleOf(fact);
    const isLongEnough = moment !== 'returned' || (details.awayMs ?? 0) >= awayForMs;
    if (!at.includes(moment) || !isLongEnough) continue;
    if (whileShown && !isShown(fact)) due.set(fact, timed);
    else readAgain(fact, timed);
  }
}

export const isShown = (fact: Fact): boolean => screens.includes(fact);

/** A screen shows the fact from now on, until the result is called. */
export function noteShown(fact: Fact): () => void {
  screens.push(fact);
  const details = due.get(fact);
  if (details) readAgain(fact, details);
  return () => void screens.splice(screens.indexOf(fact), 1);
}

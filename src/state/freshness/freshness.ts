import {onReturnToFront} from '@/device/browsing/returnToFront';
import {ruleOf, type Fact, type Moment} from './readAgain';

export interface MomentDetails {
  /** With "returned": how long the app was out of sight. */
  awayMs?: number;
  /** With "answerEnded". */
  chatId?: number | string;
}

type Reader = (details: MomentDetails) => unknown;

const readers = new Set<{fact: Fact; read: Reader}>();

/** Hands over how a fact is read again. The result ends that. Who has no session, or never read the fact, reads nothing. */
export function keepFresh(fact: Fact, read: Reader): () => void {
  const entry = {fact, read};
  readers.add(entry);
  return () => readers.delete(entry);
}

/** Says that something has happened; what the table names for it is read again. */
export function tellMoment(moment: Moment, details: MomentDetails = {}): void {
  for (const {fact, read} of readers) {
    const {at, awayForMs = 0} = ruleOf(fact);
    const isLongEnough = moment !== 'returned' || (details.awayMs ?? 0) >= awayForMs;
    if (at.includes(moment) && isLongEnough) read(details);
  }
}

/** Watches for returns to the app until the returned function is called. */
export const watchReturns = (): (() => void) => onReturnToFront(awayMs => tellMoment('returned', {awayMs}));

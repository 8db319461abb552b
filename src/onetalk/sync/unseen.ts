import {AppState} from 'react-native';
import {createDrafts} from '@/core/drafts/createDrafts';
import {aRecord} from '@/core/readers';
import {isSameValue} from '@/core/sameValue';
import type {SessionMessage} from '../protocol';

/** How a buyer's conversation stands for the user, up to the last message that was reckoned with. */
export interface Mark {
  last?: string;
  /** When that one's row had changed. */
  at: number;
  /** Who wrote it, as far as that is known. */
  by?: SessionMessage['role'];
  /** How many of the buyer's messages the user has yet to see. */
  unseen: number;
  /** How many the page counted then. */
  counted: number;
}

const MOST_MARKS = 500;
const NEW: Mark = {at: 0, unseen: 0, counted: 0};

/** By conversation. They outlast the app, as what the user has written does. */
const marks = createDrafts('inquiryMarks', aRecord<Record<string, Mark>>);

export const markOf = (cid: string | null): Mark => marks.read('all')?.[cid ?? ''] ?? NEW;

export function keepMarks(now: [cid: string, mark: Mark][]): void {
  const news = now.filter(([cid, mark]) => !isSameValue(mark, markOf(cid)));
  if (news.length === 0) return;
  const kept = new Map(Object.entries(marks.read('all') ?? {}));
  // Those that have not changed for the longest time go first, but none with something unseen.
  for (const [cid] of news) kept.delete(cid);
  const all = [...kept, ...news];
  const isKept = ([, {unseen}]: (typeof all)[number], at: number) =>
    unseen > 0 || at >= all.length - MOST_MARKS;
  marks.write('all', Object.fromEntries(all.filter(isKept)));
}

let inView: string | undefined;

/** Names the conversation that the user reads. Until the returned function is called, its messages need no word. */
export function noteConversationInView(cid: string): () => void {
  inView = cid;
  return () => {
    if (inView === cid) inView = undefined;
  };
}

/** Whether the user reads this conversation now. */
export const isInView = (cid: string | null): boolean =>
  cid === inView && AppState.currentState !== 'background';

import {AppState} from 'react-native';
import {createDrafts} from '@/core/drafts/createDrafts';
import {aNumber} from '@/core/readers';

/**
 * By conversation: how many messages the user has yet to see, where the page's own count can't tell. That counts nothing
 * in the conversation that it has open, and that need not be the one that he reads. They outlast the app, as what he has
 * written does.
 */
const unseen = createDrafts('unseenInquiry', aNumber);

let inView: string | undefined;

/** Names the conversation that the user reads. Until the returned function is called, its messages need no word. */
export function noteConversationInView(cid: string): () => void {
  inView = cid;
  return () => {
    if (inView === cid) inView = undefined;
  };
}

/** Whether the user reads this conversation now. */
export const isInView = (cid: string): boolean => cid === inView && AppState.currentState !== 'background';

export const unseenIn = (cid: string | null): number => (cid && unseen.read(cid)) || 0;

export function addUnseen(cid: string, count: number): void {
  if (count > 0 && !isInView(cid)) unseen.write(cid, unseenIn(cid) + count);
}

export const noteSeen = (cid: string): void => unseen.write(cid, undefined);

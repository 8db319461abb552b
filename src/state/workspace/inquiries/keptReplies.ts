import {createDrafts} from '@/core/drafts/createDrafts';
import {saveDrafts, watchDrafts} from '@/core/drafts/keptDrafts';
import {aFlag, aNumber, aText, isRecord, listOf, needed, recordOf} from '@/core/readers';
import {hasSameRows} from '@/core/sameValue';
import {inOneTab} from '@/device/browsing/otherTabs';
import type {InquirerListItem, PendingInquiryMessage} from './types';

/** A reply that the page has yet to show, or has shown only a moment ago. */
export interface Reply {
  text: string;
  /** Pictures are too large to be kept. The user is told that this one was not sent. */
  isPicture?: boolean;
  /** When it was written. No two have the same. */
  at: number;
  /** The last messages that stood there when the page sent it. Without these it has never come so far. */
  before?: string[];
  /** When that was. */
  sentAt?: number;
  /** The message that the page shows for it, and since when. Its id may yet change. */
  own?: {id: string; since: number};
  /** The one that it showed before, and does no longer. After a reload that may come again. */
  lostId?: string;
  /** The tab, or the run of the app, that is sending it. */
  sender?: string;
}

export type Buyer = Pick<InquirerListItem, 'ali_inquirer_id' | 'owner_ali_id'>;

/** By seller and conversation: the replies in the order in which they were sent. They outlive the app. */
const keptReplies = createDrafts(
  'unsentInquiryReplies',
  listOf(
    recordOf<Reply>({
      text: needed(aText),
      isPicture: aFlag,
      at: needed(aNumber),
      // Earlier versions kept the messages as records.
      before: listOf(message => aText(isRecord(message) ? message['messageId'] : message)),
      sentAt: aNumber,
      own: recordOf({id: needed(aText), since: needed(aNumber)}),
      lostId: aText,
      sender: aText,
    }),
  ),
);

/** Absent once the page shows it. */
export const statusOf = ({own, sender, before}: Reply): PendingInquiryMessage['_status'] =>
  own ? undefined : sender ? 'sending' : before ? 'uncertain' : 'error';

const placeOf = ({owner_ali_id, ali_inquirer_id}: Buyer) => `${owner_ali_id}/${ali_inquirer_id}`;

export const repliesTo = (buyer: Buyer): Reply[] => keptReplies.read(placeOf(buyer)) ?? [];

export const useRepliesTo = (buyer: Buyer): Reply[] | undefined => keptReplies.useDraft(placeOf(buyer));

/** Keeps them at once: the app may end before the next moment. */
export function keepReplies(buyer: Buyer, replies: Reply[]): void {
  keptReplies.write(placeOf(buyer), replies.length > 0 ? replies : undefined);
  void saveDrafts();
}

const listsOfAll = () => keptReplies.ids().map(place => [place, keptReplies.read(place) ?? []] as const);

/** What that tab was sending is under way no more. */
export function endSending(ended: string): void {
  for (const [place, replies] of listsOfAll()) {
    if (!replies.some(({sender}) => sender === ended)) continue;
    keptReplies.write(
      place,
      replies.map(reply => (reply.sender === ended ? {...reply, sender: undefined} : reply)),
    );
  }
  void saveDrafts();
}

/** Tells when the replies have changed, here or in another tab, and ends what a tab leaves that is closed. */
export function followReplies(isOwn: (sender: string) => boolean, onChange: () => void): () => void {
  const heard = new Set<string>();
  let known: Reply[] = [];
  function hear() {
    const replies = listsOfAll().flatMap(([, list]) => list);
    if (hasSameRows(replies, known)) return;
    known = replies;
    onChange();
    for (const {sender} of replies) {
      if (!sender || isOwn(sender) || heard.has(sender)) continue;
      heard.add(sender);
      void inOneTab(sender, async () => endSending(sender));
    }
  }
  hear();
  return watchDrafts(hear);
}

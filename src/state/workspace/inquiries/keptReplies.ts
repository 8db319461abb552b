import {createDrafts} from '@/core/drafts/createDrafts';
import {aNumber, aText, listOf, needed, recordOf} from '@/core/readers';
import {messageKeyOf} from './messageRows';
import type {InquiryProgress} from './progress';
import type {InquiryMessage, PendingInquiryMessage, SelectedInquirer} from './types';

interface KeptReply {
  text: string;
  /** When it was written. */
  at: number;
  /** What the conversation showed then. */
  shownIds: string[];
}

/** So many messages tell the end of a conversation from all that follows. */
const KEPT_IDS = 20;

/** By seller and conversation: texts that were sent, but have not gone out. They outlive the app. */
const keptReplies = createDrafts(
  'unsentInquiryReplies',
  listOf(recordOf<KeptReply>({text: needed(aText), at: needed(aNumber), shownIds: needed(listOf(aText))})),
);

const placeOf = ({owner_ali_id, ali_inquirer_id}: SelectedInquirer) => `${owner_ali_id}/${ali_inquirer_id}`;

export function keepReply(
  to: SelectedInquirer,
  {content, timestamp}: PendingInquiryMessage,
  shown: InquiryMessage[],
) {
  const shownIds = shown.filter(({_tempId}) => !_tempId).map(messageKeyOf);
  const reply = {text: content, at: Number(timestamp), shownIds: shownIds.slice(-KEPT_IDS)};
  keptReplies.write(placeOf(to), [...(keptReplies.read(placeOf(to)) ?? []), reply]);
}

/** The reply has gone out, or is not to. */
export function forgetReply(tempId: string, {unsentReplies}: InquiryProgress): void {
  const reply = unsentReplies.get(tempId);
  if (!reply) return;
  unsentReplies.delete(tempId);
  const {
    to,
    copy: {timestamp},
  } = reply;
  const rest = keptReplies.read(placeOf(to))?.filter(({at}) => at !== Number(timestamp)) ?? [];
  keptReplies.write(placeOf(to), rest.length > 0 ? rest : undefined);
}

/** Brings back the replies that an earlier run of the app has left. Nobody knows whether they went out: a retry looks. */
export function recallReplies(to: SelectedInquirer, {unsentReplies}: InquiryProgress): void {
  const held = new Set([...unsentReplies.values()].map(({copy}) => Number(copy.timestamp)));
  for (const {text, at, shownIds} of keptReplies.read(placeOf(to)) ?? []) {
    if (held.has(at)) continue;
    const time = new Date(at).toISOString();
    const copy: PendingInquiryMessage = {
      id: -at,
      inquirer_id: Number(to.backend_inquirer_id),
      type: 'SELLER',
      content: text,
      created_at: time,
      updated_at: time,
      timestamp: String(at),
      _status: 'error',
      _tempId: `kept_${at}`,
    };
    unsentReplies.set(copy._tempId, {copy, to, trace: {earlierIds: shownIds}});
  }
}

import {createDrafts} from '@/core/drafts/createDrafts';
import {saveDrafts} from '@/core/drafts/keptDrafts';
import {aFlag, aNumber, aText, listOf, needed, recordOf} from '@/core/readers';
import {readShown} from '@/onetalk/pageRecords';
import type {ShownMessage} from '@/onetalk/protocol';
import type {InquiryProgress, UnsentReply} from './progress';
import type {PendingInquiryMessage, SelectedInquirer} from './types';

interface KeptReply {
  text: string;
  /** Pictures are too large to be kept. The user is told that this one was not sent. */
  isPicture?: boolean;
  /** When it was written. */
  at: number;
  /** As in `UnsentReply`. */
  before?: ShownMessage[];
}

/** By seller and conversation: replies that have not gone out, as far as is known. They outlive the app. */
const keptReplies = createDrafts(
  'unsentInquiryReplies',
  listOf(
    recordOf<KeptReply>({text: needed(aText), isPicture: aFlag, at: needed(aNumber), before: readShown}),
  ),
);

const placeOf = ({owner_ali_id, ali_inquirer_id}: SelectedInquirer) => `${owner_ali_id}/${ali_inquirer_id}`;

/** The others to the same buyer. */
const keptBeside = ({to, copy: {timestamp}}: UnsentReply) =>
  keptReplies.read(placeOf(to))?.filter(({at}) => at !== Number(timestamp)) ?? [];

/** Keeps a reply as it stands now, at once: the app may end before the next moment. */
export function keepReply(reply: UnsentReply): void {
  if (reply.isGivenUp) return;
  const {content, content_type, timestamp} = reply.copy;
  const isPicture = content_type === 'image' || undefined;
  const kept = {text: content, isPicture, at: Number(timestamp), before: reply.before};
  keptReplies.write(placeOf(reply.to), [...keptBeside(reply), kept]);
  void saveDrafts();
}

/** The reply has gone out, or is not to: another run of the app need not hear of it. */
export function dropKeptReply(reply: UnsentReply): void {
  const rest = keptBeside(reply);
  keptReplies.write(placeOf(reply.to), rest.length > 0 ? rest : undefined);
}

/** Brings back the replies that an earlier run of the app has left. */
export function recallReplies(to: SelectedInquirer, {unsentReplies}: InquiryProgress): void {
  const held = new Set([...unsentReplies.values()].map(({copy}) => Number(copy.timestamp)));
  for (const {text, isPicture, at, before} of keptReplies.read(placeOf(to)) ?? []) {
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
      _status: before ? 'uncertain' : 'error',
      _tempId: `kept_${at}`,
      ...(isPicture && {content_type: 'image'}),
    };
    unsentReplies.set(copy._tempId, {copy, to, before});
  }
}

import {createDrafts} from '@/core/drafts/createDrafts';
import {aFlag, aNumber, aText, listOf, needed, recordOf} from '@/core/readers';
import type {SessionDetail, SessionMessage} from '@/onetalk/protocol';
import {messageKeyOf} from './messageRows';
import type {InquiryProgress, UnsentReply} from './progress';
import type {InquiryMessage, PendingInquiryMessage, SelectedInquirer} from './types';

interface KeptReply {
  text: string;
  /** Pictures are too large to be kept. The user is told that this one was not sent. */
  isPicture?: boolean;
  /** When it was written. */
  at: number;
  /** What the conversation showed then. Absent where it had not come yet: an older message may read like the reply. */
  shownIds?: string[];
}

/** So many messages tell the end of a conversation from all that follows. */
const KEPT_IDS = 20;

/** By seller and conversation: replies that have not gone out. They outlive the app. */
const keptReplies = createDrafts(
  'unsentInquiryReplies',
  listOf(
    recordOf<KeptReply>({
      text: needed(aText),
      isPicture: aFlag,
      at: needed(aNumber),
      shownIds: listOf(aText),
    }),
  ),
);

const placeOf = ({owner_ali_id, ali_inquirer_id}: SelectedInquirer) => `${owner_ali_id}/${ali_inquirer_id}`;

export function keepReply(
  to: SelectedInquirer,
  {content, content_type, timestamp}: PendingInquiryMessage,
  shown: InquiryMessage[] | undefined,
) {
  const shownIds = shown?.filter(({_tempId}) => !_tempId).map(messageKeyOf);
  const isPicture = content_type === 'image' || undefined;
  const reply = {text: content, isPicture, at: Number(timestamp), shownIds: shownIds?.slice(-KEPT_IDS)};
  keptReplies.write(placeOf(to), [...(keptReplies.read(placeOf(to)) ?? []), reply]);
}

/** The reply has gone out, or is not to: another run of the app need not hear of it. */
export function dropKeptReply({to, copy: {timestamp}}: UnsentReply): void {
  const rest = keptReplies.read(placeOf(to))?.filter(({at}) => at !== Number(timestamp)) ?? [];
  keptReplies.write(placeOf(to), rest.length > 0 ? rest : undefined);
}

/** Brings back the replies that an earlier run of the app has left. Nobody knows whether they went out: a retry looks. */
export function recallReplies(to: SelectedInquirer, {unsentReplies}: InquiryProgress): void {
  const held = new Set([...unsentReplies.values()].map(({copy}) => Number(copy.timestamp)));
  for (const {text, isPicture, at, shownIds} of keptReplies.read(placeOf(to)) ?? []) {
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
      ...(isPicture && {content_type: 'image'}),
    };
    unsentReplies.set(copy._tempId, {copy, to, trace: {earlierIds: shownIds}});
  }
}

const compact = (text: string) => text.replace(/\s+/g, '');

/** Whether a message reads like the reply. */
const isAlike = ({content, content_type}: PendingInquiryMessage, message: SessionMessage) =>
  content_type === 'image' ? message.contentType === 'image' : compact(message.content) === compact(content);

/** The message that the conversation, as the page shows it now, holds for the reply: behind those from before it. */
function findOwn({copy, trace: {earlierIds = []}}: UnsentReply, {messages}: SessionDetail) {
  const last = messages.findLastIndex(({messageId}) => earlierIds.includes(messageId));
  return last < 0
    ? undefined
    : messages.slice(last + 1).find(message => message.role === 'SELLER' && isAlike(copy, message));
}

/** Forgets the replies that a conversation of the page shows by now. That can be one that had failed, too. */
export function dropShownReplies(detail: SessionDetail, {unsentReplies}: InquiryProgress): void {
  const replies = [...unsentReplies.values()].filter(({to}) => to.ali_inquirer_id === detail.cid);
  const failed = replies.filter(({copy}) => copy._status === 'error');
  for (const reply of [...replies.filter(({copy}) => !copy._status), ...failed]) {
    const own = findOwn(reply, detail);
    if (reply.copy._status && !own) continue;
    dropKeptReply(reply);
    unsentReplies.delete(reply.copy._tempId);
    if (!own?.messageId) continue;

    // It is no other reply's: a picture that failed has not gone out with the next one.
    const withOwn = (ids?: string[]) => ids && [...ids, own.messageId];
    for (const {trace} of failed) trace.earlierIds = withOwn(trace.earlierIds);
    const kept = keptReplies.read(placeOf(reply.to));
    keptReplies.write(
      placeOf(reply.to),
      kept?.map(other => ({...other, shownIds: withOwn(other.shownIds)})),
    );
  }
}

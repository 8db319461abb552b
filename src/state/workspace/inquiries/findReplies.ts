import type {SessionDetail, SessionMessage, ShownMessage} from '@/onetalk/protocol';
import {addedBySeller} from './addedBySeller';
import {dropKeptReply, keepReply} from './keptReplies';
import type {InquiryProgress, UnsentReply} from './progress';
import type {PendingInquiryMessage} from './types';

/** By then a sent message surely has its own id. */
export const OWN_ID_AFTER_MS = 30_000;

export const isNew = ({own}: UnsentReply) => own !== undefined && Date.now() - own.since < OWN_ID_AFTER_MS;

export function withStatus(
  {_status, ...copy}: PendingInquiryMessage,
  status: PendingInquiryMessage['_status'],
): PendingInquiryMessage {
  return status ? {...copy, _status: status} : copy;
}

const compact = (text: string) => text.replace(/\s+/g, '');

const readsLike = ({content, content_type}: PendingInquiryMessage, message?: SessionMessage) =>
  content_type === 'image'
    ? message?.contentType === 'image'
    : compact(message?.content ?? '') === compact(content);

/**
 * Finds the replies to a buyer among what the page shows of his conversation now. Each is something that the seller has
 * added since it was sent, whatever that looks like. Only where there are several replies do their texts tell which.
 */
export function findReplies(detail: SessionDetail, {unsentReplies}: InquiryProgress): void {
  const {cid, messages, shown = [], isComing} = detail;
  const drawn = new Map(messages.map(message => [message.messageId, message]));
  const isSent = ({to, before}: UnsentReply) => before !== undefined && to.ali_inquirer_id === cid;
  // The last one first: an earlier one that was not found may never have gone out.
  const sought = new Set([...unsentReplies.values()].filter(isSent).reverse());
  const found: ShownMessage[] = [];
  const foundNow: ShownMessage[] = [];

  for (const isOwn of [readsLike, () => true]) {
    for (const reply of sought) {
      const message = addedBySeller(reply.before ?? [], shown)?.findLast(
        added => !found.includes(added) && isOwn(reply.copy, drawn.get(added.messageId)),
      );
      if (!message) continue;
      sought.delete(reply);
      found.push(message);
      if (!reply.own) foundNow.push(message);
      reply.own = {since: Date.now(), ...reply.own, id: message.messageId};
      reply.copy = withStatus(reply.copy, undefined);
      dropKeptReply(reply);
      // Its copy stays for what cannot be read, and for a picture that is still being uploaded.
      if (!isNew(reply) && drawn.has(message.messageId)) unsentReplies.delete(reply.copy._tempId);
    }
  }

  for (const reply of sought) {
    const {before = [], copy} = reply;
    // The page has shown it. What it shows by now is too new to tell anything, or it has taken the reply back.
    if (!copy._status && !addedBySeller(before, shown)) unsentReplies.delete(copy._tempId);
    else if (!copy._status && !isComing) reply.copy = withStatus(copy, 'uncertain');
    // What another one has become is never this one.
    reply.before = [...before, ...foundNow];
    if (reply.copy._status && (reply.copy !== copy || foundNow.length > 0)) keepReply(reply);
  }
}

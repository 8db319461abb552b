import type {SessionDetail, SessionMessage, ShownMessage} from '@/onetalk/protocol';
import {addedBySeller} from './addedBySeller';
import {dropKeptReply, keepReply} from './keptReplies';
import type {InquiryProgress, UnsentReply} from './progress';
import type {InquirerListItem, PendingInquiryMessage} from './types';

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
  const sent = [...unsentReplies.values()].filter(isSent);
  // The last one first: an earlier one that was not found may never have gone out.
  const sought = new Set([...sent].reverse());
  const found: ShownMessage[] = [];
  const settled: ShownMessage[] = [];
  let isAnyNew = false;

  const signs: ((reply: UnsentReply, added: ShownMessage) => boolean)[] = [
    ({copy}, {messageId}) => readsLike(copy, drawn.get(messageId)),
    // What has yet to get its id may get its text later, too.
    ({own}, {messageId}) => messageId !== '' || own !== undefined || sought.size === 1,
  ];
  for (const isOwn of signs) {
    for (const reply of sought) {
      const message = addedBySeller(reply.before ?? [], shown)?.findLast(
        added => !found.includes(added) && isOwn(reply, added),
      );
      if (!message) continue;
      sought.delete(reply);
      found.push(message);
      isAnyNew ||= !reply.own;
      reply.own = {since: Date.now(), ...reply.own, id: message.messageId};
      reply.copy = withStatus(reply.copy, undefined);
      dropKeptReply(reply);
      // Its copy stays for what cannot be read, and for a picture that is still being uploaded.
      if (isNew(reply) || !message.messageId || !drawn.has(message.messageId)) continue;
      unsentReplies.delete(reply.copy._tempId);
      settled.push(message);
    }
  }

  for (const reply of sent) {
    const {before = [], copy} = reply;
    const added = addedBySeller(before, shown);
    // What another one has become is never this one. Which is which can still turn out while both are held.
    const beforeAnd = (others: ShownMessage[]) => [
      ...before,
      ...others.filter(other => added?.includes(other)),
    ];
    reply.before = beforeAnd(settled);
    if (!sought.has(reply)) continue;
    // The page has shown it. What it shows by now is too new to tell anything, or it has taken the reply back.
    if (!copy._status && !added) unsentReplies.delete(copy._tempId);
    else if (!copy._status && !isComing) reply.copy = withStatus(copy, 'uncertain');
    if (reply.copy._status && (reply.copy !== copy || isAnyNew))
      keepReply({...reply, before: beforeAnd(found)});
  }
}

/** Finds a reply by what its buyer's row says, while his conversation is not open. A buyer's own message is unread then. */
export function findInRow(reply: UnsentReply, row?: InquirerListItem): void {
  if (!row || row.unread_count > 0) return;
  const {lastMsgId, lastMessageContent} = row.sessionMeta;
  const isNews = lastMsgId && !reply.before?.some(({messageId}) => messageId === lastMsgId);
  if (isNews && compact(lastMessageContent) === compact(reply.copy.content))
    reply.own = {id: lastMsgId, since: Date.now()};
}

import {hasSameRows} from '@/core/sameValue';
import type {SessionDetail, SessionMessage, ShownMessage} from '@/onetalk/protocol';
import type {Reply} from './keptReplies';

type TalkMessage = ShownMessage &
  Pick<SessionMessage, 'content' | 'contentType' | 'translatedContent'> &
  Partial<Pick<SessionMessage, 'time'>>;

/** What is known of a conversation now, the oldest first. */
export interface Talk extends Pick<SessionDetail, 'shown' | 'isComing'> {
  messages: TalkMessage[];
}

/** By then a sent message surely has its own id. */
export const OWN_ID_AFTER_MS = 30_000;
/** A picture that comes later was sent from elsewhere. */
const LONGEST_UPLOAD_MS = 600_000;

export const isNew = ({own}: Reply) => own !== undefined && Date.now() - own.since < OWN_ID_AFTER_MS;

const compact = (text: string) => text.replace(/\s+/g, '');
/** Some pages draw these as pictures, which have a name, such as "[微笑]", or none. */
const SIGNS = /.\uFE0F?\u20E3|[\p{So}\p{Sk}\p{Cf}\uFE0F]/gu;
const withoutSigns = (text: string) =>
  compact(text)
    .replace(SIGNS, '')
    .replace(/\[[^[\]]+\]/g, '');

/**
 * One picture reads like another, so its time has to tell. Of a text that the page translates, either form can be the one
 * that was written.
 */
function readsLike({text, isPicture, at, sentAt = at}: Reply, message: TalkMessage) {
  const {content, contentType, translatedContent = '', time} = message;
  // Not every page gives the time as a number.
  if (isPicture) return contentType === 'image' && !(Number(time) > sentAt + LONGEST_UPLOAD_MS);
  const bare = withoutSigns(text);
  // A row, which has no time, also names a picture in this way.
  const isSurelyText = bare !== '' || (contentType === 'text' && time !== undefined);
  const canDiffer = text.search(SIGNS) >= 0 && isSurelyText;
  const hasOnlyOwnSigns = (words: string) =>
    (words.match(/\p{So}/gu) ?? []).every(sign => text.includes(sign));
  const isLike = (words: string) =>
    compact(words) === compact(text) || (canDiffer && withoutSigns(words) === bare && hasOnlyOwnSigns(words));
  return [content, translatedContent].some(words => words !== '' && isLike(words));
}

/**
 * Matches all replies to a buyer against what the page shows of his conversation. Each becomes a message of the seller's
 * that says the same and stands behind those that were there before. What else appears on that side is somebody else's.
 */
export function matchReplies(replies: Reply[], {messages, shown = [], isComing}: Talk): Reply[] {
  const found = new Map<Reply, TalkMessage>();
  const behind = <Message extends ShownMessage>({before = []}: Reply, all: Message[]) =>
    all.slice(all.findLastIndex(({messageId}) => before.includes(messageId)) + 1);
  /** One that another reply has is free, too, where that can have another one. */
  function seek(
    reply: Reply,
    isOwn: (message: TalkMessage) => boolean,
    tried = new Set<TalkMessage>(),
  ): boolean {
    const fitting = behind(reply, messages).filter(message => message.role === 'SELLER' && isOwn(message));
    const holderOf = (message: TalkMessage) => [...found.keys()].find(other => found.get(other) === message);
    const message =
      fitting.find(one => !holderOf(one)) ??
      fitting.find(one => {
        const holder = holderOf(one)!;
        return !tried.has(one) && seek(holder, other => readsLike(holder, other), tried.add(one));
      });
    if (message) found.set(reply, message);
    return message !== undefined;
  }

  const sent = replies.filter(({before}) => before);
  const [known, sought] = [sent.filter(({own}) => own), sent.filter(({own}) => !own)];
  const hasPlace = (reply: Reply) => behind(reply, shown).length < shown.length;
  for (const reply of sent) seek(reply, ({messageId}) => messageId === (reply.own?.id ?? reply.lostId));
  const changed = known.filter(reply => isNew(reply) || hasPlace(reply));
  // Of those that the page has yet to show, the last one comes first: an earlier one may never have gone out.
  for (const reply of [...changed, ...sought.reverse()])
    if (!found.has(reply)) seek(reply, message => readsLike(reply, message));

  /** For a moment the page shows neither the id nor the text of what it draws. */
  const isDrawing = sent.some(reply => behind(reply, shown).some(({messageId}) => messageId === ''));
  /** Only where the page shows the place of a reply, and that is empty. */
  const isMissing = (reply: Reply) => !found.has(reply) && hasPlace(reply);
  const isSettled = (reply: Reply) => reply.own !== undefined && !isNew(reply) && !isMissing(reply);
  /** Replies that say the same are forgotten together, or else the message of one could pass for another. */
  const isDone = ({text, isPicture}: Reply) =>
    sent.every(
      other =>
        withoutSigns(other.text) !== withoutSigns(text) || other.isPicture !== isPicture || isSettled(other),
    );

  const matched = replies.flatMap(reply => {
    const {own} = reply;
    const id = found.get(reply)?.messageId ?? own?.id;
    if (id === undefined) return reply;
    if (isMissing(reply) && !isComing && !isDrawing) return {...reply, own: undefined, lostId: own?.id};
    if (!isComing && isDone(reply)) return [];
    return own?.id === id ? reply : {...reply, own: {since: Date.now(), ...own, id}};
  });
  return hasSameRows(matched, replies) ? replies : matched;
}

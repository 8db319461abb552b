import type {EmailMessage} from '@/api/email';
import {readTime} from '@/core/time';

export const uidOf = ({uid}: EmailMessage) => String(uid);

/** Handed from each list to the one made of it, so that the hundredth page costs what the second does. */
const uidsByList = new WeakMap<readonly EmailMessage[], Set<string>>();

const isOlder = (mail: EmailMessage, other?: EmailMessage) =>
  other !== undefined && readTime(mail.date) < readTime(other.date);

/** Which part of the folder a page is. */
interface Part {
  isFirst: boolean;
  isLast: boolean;
}

/** Held messages that the page would hold too, were they still there. */
function deletedOf(held: readonly EmailMessage[], page: EmailMessage[], {isFirst, isLast}: Part) {
  const uids = new Set(page.map(uidOf));
  const isThere = (mail: EmailMessage) => uids.has(uidOf(mail));
  const first = held.findIndex(isThere);
  if (first < 0 && !(isFirst && isLast)) return [];
  const end = isLast ? held.length : held.findLastIndex(isThere);
  return held.slice(isFirst ? 0 : first, end).filter(mail => !isThere(mail));
}

/**
 * Known messages are renewed in their places and the others added at the end. Those of a first page go on top,
 * unless they only moved up into it because newer ones were deleted. What was deleted elsewhere goes.
 */
export function mergePage(held: readonly EmailMessage[], page: EmailMessage[], part: Part): EmailMessage[] {
  const uids = uidsByList.get(held) ?? new Set(held.map(uidOf));
  uidsByList.delete(held);
  // Most pages only go on from the held ones, which then need no look each.
  const isFurther = !part.isFirst && !page.some(mail => uids.has(uidOf(mail)));
  const deleted = new Set(isFurther ? [] : deletedOf(held, page, part));
  for (const mail of deleted) uids.delete(uidOf(mail));
  const merged = deleted.size > 0 ? held.filter(mail => !deleted.has(mail)) : [...held];
  const last = merged.at(-1);
  const newest: EmailMessage[] = [];

  for (const mail of page) {
    const uid = uidOf(mail);
    if (uids.has(uid)) {
      const place = merged.findIndex(other => uidOf(other) === uid);
      // An unchanged message stays the same object, and its row is not drawn again.
      if (place >= 0 && JSON.stringify(merged[place]) !== JSON.stringify(mail)) merged[place] = mail;
    } else {
      uids.add(uid);
      (part.isFirst && !isOlder(mail, last) ? newest : merged).push(mail);
    }
  }
  merged.unshift(...newest);
  uidsByList.set(merged, uids);
  return merged;
}

import type {EmailMessage} from '@/api/email';
import {readTime} from '@/core/time';

export const uidOf = ({uid}: EmailMessage) => String(uid);

/** Handed from each list to the one made of it, so that the hundredth page costs what the second does. */
const uidsByList = new WeakMap<readonly EmailMessage[], Set<string>>();

const isOlder = (mail: EmailMessage, other?: EmailMessage) =>
  other !== undefined && readTime(mail.date) < readTime(other.date);

/**
 * Known messages are renewed in their places and the others added at the end. Those of a first page go on top,
 * unless they only moved up into it because newer ones were deleted.
 */
export function mergePage(
  held: readonly EmailMessage[],
  page: EmailMessage[],
  isFirstPage: boolean,
): EmailMessage[] {
  const uids = uidsByList.get(held) ?? new Set(held.map(uidOf));
  uidsByList.delete(held);
  const merged = [...held];
  const newest: EmailMessage[] = [];

  for (const mail of page) {
    const uid = uidOf(mail);
    if (uids.has(uid)) {
      const place = held.findIndex(other => uidOf(other) === uid);
      // An unchanged message stays the same object, and its row is not drawn again.
      if (place >= 0 && JSON.stringify(held[place]) !== JSON.stringify(mail)) merged[place] = mail;
    } else {
      uids.add(uid);
      (isFirstPage && !isOlder(mail, held.at(-1)) ? newest : merged).push(mail);
    }
  }
  merged.unshift(...newest);
  uidsByList.set(merged, uids);
  return merged;
}

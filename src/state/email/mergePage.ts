import type {EmailMessage} from '@/api/email';
import {keepIfSame} from '@/core/sameValue';

export const uidOf = ({uid}: EmailMessage) => String(uid);

/** Which part of the folder a page is. */
interface Part {
  isFirst: boolean;
  isLast: boolean;
}

/**
 * Lays a page over the held messages that it shares with them, in the server's order. What stood between those and is
 * not on the page was deleted elsewhere. A page that shares none goes on from the held ones.
 */
export function mergePage(
  held: readonly EmailMessage[],
  page: readonly EmailMessage[],
  {isFirst, isLast}: Part,
): EmailMessage[] {
  const uids = new Set(page.map(uidOf));
  const isOnPage = (mail: EmailMessage) => uids.has(uidOf(mail));
  const first = held.findIndex(isOnPage);
  if (first < 0) return isFirst && isLast ? [...page] : [...held, ...page];
  const end = isLast ? held.length : held.findLastIndex(isOnPage) + 1;
  const known = new Map(held.slice(first, end).map(mail => [uidOf(mail), mail]));
  const renewed = page.map(mail => keepIfSame(mail, known.get(uidOf(mail)) ?? mail));
  return [...(isFirst ? [] : held.slice(0, first)), ...renewed, ...held.slice(end)];
}

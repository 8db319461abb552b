import type {ShownMessage} from '@/onetalk/protocol';

const among = (messages: ShownMessage[]) => {
  // Some have yet to get theirs, and those are not one and the same.
  const ids = new Set(messages.map(({messageId}) => messageId).filter(Boolean));
  return ({messageId}: ShownMessage) => ids.has(messageId);
};

/**
 * What the seller has added to a conversation since it showed `before`. By now the page may show another stretch of
 * it, its newest messages may be missing for a while, and a sent one may have another id. So only the stretch that both
 * share counts, and there the number. Nothing where they share none: then nobody can tell.
 */
export function addedBySeller(before: ShownMessage[], now: ShownMessage[]): ShownMessage[] | undefined {
  const [wasThere, isThere] = [among(before), among(now)];
  const [first, firstBefore] = [now.findIndex(wasThere), before.findIndex(isThere)];
  if (first < 0 && before.some(({role}) => role === 'BUYER')) return undefined;
  const isOwn = ({role}: ShownMessage) => role === 'SELLER';
  const gone = before.slice(Math.max(firstBefore, 0)).filter(message => isOwn(message) && !isThere(message));
  const news = now.slice(Math.max(first, 0)).filter(message => isOwn(message) && !wasThere(message));
  return news.slice(gone.length);
}

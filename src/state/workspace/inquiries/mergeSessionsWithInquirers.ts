import type {SessionMeta} from '@/onetalk/protocol';
import type {InquirerListItem} from './types';

const isSameSession = (one: SessionMeta, other: SessionMeta): boolean =>
  one.lastMsgId === other.lastMsgId &&
  one.unreadCount === other.unreadCount &&
  one.lastMessageContent === other.lastMessageContent &&
  one.contactTime === other.contactTime &&
  one.id === other.id &&
  one.name === other.name &&
  one.ownerAliId === other.ownerAliId &&
  one.countryStyle === other.countryStyle &&
  one.levelTagIcon === other.levelTagIcon &&
  one.tagList.length === other.tagList.length &&
  one.tagList.every(
    ({text, backgroundColor}, place) =>
      text === other.tagList[place]?.text && backgroundColor === other.tagList[place].backgroundColor,
  );

function rowOf(session: SessionMeta, old?: InquirerListItem): InquirerListItem {
  // A row that has not changed is not drawn again.
  if (old && isSameSession(old.sessionMeta, session)) return old;
  return {
    id: String(session.cid),
    ali_inquirer_id: session.cid,
    owner_ali_id: session.ownerAliId,
    inquirer_name: session.name,
    unread_count: session.unreadCount,
    last_message_content: session.lastMessageContent,
    last_message: session.lastMessageContent ? {content: session.lastMessageContent} : undefined,
    contactTime: session.contactTime,
    countryStyle: session.countryStyle,
    levelTagIcon: session.levelTagIcon,
    tagList: session.tagList,
    sessionMeta: session,
  };
}

/** Which rows of its list the page has given: those on top, some from further down, or all that count from now on. */
export type Stretch = 'top' | 'further' | 'all';

/**
 * The page's order holds for the rows that it gives. `changed` tells whether the list has grown at its end or was replaced.
 */
export function mergeSessionsWithInquirers(
  sessions: readonly SessionMeta[],
  list: InquirerListItem[],
  stretch: Stretch = 'further',
): {list: InquirerListItem[]; changed: boolean} {
  if (sessions.length === 0) return {list, changed: false};

  // The page gives the few rows that it has drawn, however long the list is. Only these are noted.
  const given = new Map(sessions.map(({cid}) => [String(cid), -1]));
  list.forEach(({id}, at) => given.has(id) && given.set(id, at));
  const places = sessions.map(({cid}) => given.get(String(cid))!);
  const rows = sessions.map((session, at) => rowOf(session, list[places[at]!]));

  const isFurther = stretch === 'further';
  const start = isFurther ? (places.find(place => place >= 0) ?? list.length) : 0;
  // A new message takes its row to the top, and the others keep their order. So who stood above the last of them, and is
  // not given any more, is gone. Where all have moved, rows that were never read may follow.
  const hasStayed = (place: number, at: number) =>
    list[place]?.sessionMeta.lastMsgId === sessions[at]!.lastMsgId;
  const end = isFurther ? start : places.findLast(hasStayed);
  const isReplaced = stretch === 'all' || end === undefined;
  const isRest = ({id}: InquirerListItem) => !given.has(id);
  const merged = isReplaced
    ? rows
    : [...list.slice(0, start).filter(isRest), ...rows, ...list.slice(end).filter(isRest)];

  const isSame = merged.length === list.length && merged.every((row, at) => row === list[at]);
  return {list: isSame ? list : merged, changed: isReplaced || (isFurther && places.includes(-1))};
}

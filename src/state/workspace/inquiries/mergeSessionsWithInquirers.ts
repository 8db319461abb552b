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

/** The page's order holds for the rows that it gives. `changed` tells whether the list has grown or was replaced. */
export function mergeSessionsWithInquirers(
  sessions: readonly SessionMeta[],
  list: InquirerListItem[],
  stretch: Stretch = 'further',
): {list: InquirerListItem[]; changed: boolean} {
  if (sessions.length === 0) return {list, changed: false};

  // The page gives the few rows that it has drawn, however long the list is. Only these are noted.
  const given = new Map<string, InquirerListItem | undefined>(
    sessions.map(({cid}) => [String(cid), undefined]),
  );
  let place = stretch === 'top' ? 0 : undefined;
  const rest = list.filter((row, at) => {
    if (!given.has(row.id)) return true;
    given.set(row.id, row);
    place ??= at;
    return false;
  });
  const rows = sessions.map(session => rowOf(session, given.get(String(session.cid))));
  // Rows that came while the page was not looked at may stand between these and the held ones.
  const hasGap = stretch === 'top' && !given.get(String(sessions.at(-1)?.cid));
  const merged =
    stretch === 'all' || hasGap
      ? rows
      : [...rest.slice(0, place), ...rows, ...rest.slice(place ?? rest.length)];

  const isSame = merged.length === list.length && merged.every((row, at) => row === list[at]);
  return {list: isSame ? list : merged, changed: stretch === 'all' || merged.length > list.length};
}

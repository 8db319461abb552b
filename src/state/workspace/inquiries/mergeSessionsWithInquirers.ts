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

/** Known rows keep their place and new ones go to the end. Only that, or replacing all, counts as `changed`. */
export function mergeSessionsWithInquirers(
  sessions: readonly SessionMeta[],
  list: InquirerListItem[],
  replaceAll = false,
): {list: InquirerListItem[]; changed: boolean} {
  if (sessions.length === 0) return {list, changed: false};

  // The page gives the few rows that it has drawn, however long the list is. Only their places are noted.
  const places = new Map<string, number | undefined>(sessions.map(({cid}) => [String(cid), undefined]));
  list.forEach((row, place) => places.has(row.id) && places.set(row.id, place));
  const merged = replaceAll ? [] : [...list];
  for (const session of sessions) {
    const place = places.get(String(session.cid));
    if (place === undefined) merged.push(rowOf(session));
    else merged[replaceAll ? merged.length : place] = rowOf(session, list[place]);
  }

  const isSame = merged.length === list.length && merged.every((row, place) => row === list[place]);
  return {list: isSame ? list : merged, changed: replaceAll || merged.length > list.length};
}

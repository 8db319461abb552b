import {onOneTalkEvent, oneTalkEventEmitter} from '../eventHub';
import type {SessionDetail, SessionMeta, UnreadNews} from '../protocol';
import {isInView, keepMarks, markOf, type Mark} from './unseen';

/** The page may name a message and count it in two steps, either of them first, but not further apart. */
const APART_MS = 3000;

/** The message that a row names, and since when. */
interface Naming {
  id: string;
  since: number;
  /** Rises of the count whose message has yet to be named, with what the mark has not followed. */
  early: {at: number; lacks: number}[];
}

/** The top of the page's list, as it last came. */
let top: SessionMeta[] = [];
/** The conversation that the page has open, or was told to open. */
let open: string | undefined;
/** Conversations whose count will fall because the page was told to open them, whoever has looked. */
const clicked = new Set<string>();
/** The messages that the page has drawn in this run of the app, with their conversations. */
const drawn = new Set<string>();
/** Conversations with a message that the user has yet to be told of. */
const untold = new Set<string | null>();
/** What the rows name, by conversation. A load of the page does not change that. */
const named = new Map<string, Naming>();

onOneTalkEvent('OvraLogout', () => [clicked, drawn, untold, named].forEach(noted => noted.clear()));
onOneTalkEvent('OneTalkPageLoaded', () => {
  top = [];
  open = undefined;
});
onOneTalkEvent('CONVERSATION_CHANGED', takeOpen);

const keyOf = (cid: string, messageId: string) => `${cid} ${messageId}`;

/** After a load the page may show for a while what the browser had kept. */
const isOld = ({lastMsgId, modifyTime}: Pick<SessionMeta, 'lastMsgId' | 'modifyTime'>, mark: Mark) =>
  lastMsgId !== mark.last && Number(modifyTime) < mark.at;

/** What the row adds to the mark, or takes from it. */
function markAfter(cid: string, row: SessionMeta): Mark {
  const {lastMsgId, modifyTime, unreadCount: counted} = row;
  const mark = markOf(cid);
  const isDrawn = drawn.has(keyOf(cid, lastMsgId));
  const isNews = lastMsgId !== mark.last && !isDrawn;
  // What comes in the open conversation is told by its messages.
  if (isOld(row, mark) || (isNews && cid === open)) return mark;
  const next = {...mark, counted};
  const hasFallen = counted < mark.counted;
  const rise = hasFallen ? counted : counted - mark.counted;
  const now = performance.now();
  const noted = named.get(cid) ?? {id: mark.last, since: -Infinity, early: []};
  const isSame = noted.id === lastMsgId;
  // A fall tells that he has read what was there.
  const since = hasFallen ? -Infinity : isSame ? noted.since : now;
  const early = hasFallen ? [] : noted.early.filter(({at}) => now - at <= APART_MS);
  const isLate = rise > 0 && !isNews && !isDrawn && mark.by === 'SELLER' && now - since <= APART_MS;
  // What the open conversation has told of was counted, too.
  const counterpart = isSame || rise > 0 ? undefined : early.shift();
  const isBuyers = isNews ? rise > 0 || counterpart !== undefined : isLate;
  // He has read them on another device.
  if (hasFallen && !clicked.delete(cid) && cid !== open) next.unseen = 0;
  // After a load the page may count once more what is reckoned with.
  if (rise > 0 && !isDrawn) next.unseen = isBuyers ? next.unseen + rise : Math.max(next.unseen, counted);
  if (isNews && counterpart) next.unseen += counterpart.lacks;
  if (isSame && rise > 0 && !hasFallen && !isBuyers)
    early.push({at: now, lacks: mark.unseen + rise - next.unseen});
  named.set(cid, {id: lastMsgId, since, early});
  if (isBuyers) untold.add(cid);
  if (isNews || isLate) Object.assign(next, {last: lastMsgId, by: isBuyers ? 'BUYER' : 'SELLER'});
  if (next.last === lastMsgId) next.at = Number(modifyTime) || 0;
  return next;
}

/** Takes in rows of the page's list, and gives them as the user has to see them, whatever the page counts. */
export function takeRows(rows: SessionMeta[]): SessionMeta[] {
  keepMarks(rows.flatMap(row => (row.cid ? [[row.cid, markAfter(row.cid, row)]] : [])));
  return rows.map(row => {
    const {unseen} = markOf(row.cid);
    return unseen === row.unreadCount ? row : {...row, unreadCount: unseen};
  });
}

/** Who wrote the last message of a row, as far as that is known. */
export function writerOf({cid, lastMsgId}: SessionMeta): Mark['by'] {
  const {last, by} = markOf(cid);
  return last === lastMsgId ? by : undefined;
}

const tellMark = (cid: string) =>
  oneTalkEventEmitter.emit('MARK_CHANGED', {cid, unreadCount: markOf(cid).unseen});

/** From now on the former conversation has no more to tell than what its row says. */
function enter(cid: string): void {
  if (cid === open) return;
  const former = open;
  open = cid;
  takeTop(top);
  if (former !== undefined) tellMark(former);
}

/** Of a row further down the page never tells that its count has fallen. */
const isTold = (cid: string) => top.some(row => row.cid === cid);

/** The page has clicked on a conversation. */
export function noteOpening(cid: string): void {
  const mark = markOf(cid);
  if (!isTold(cid)) keepMarks([[cid, {...mark, counted: 0}]]);
  else if (mark.counted > 0) clicked.add(cid);
  enter(cid);
}

/** What the user has in front of him is seen, wherever it comes from. */
export function noteShown(cid: string, messageIds: string[]): void {
  if (!isInView(cid)) return;
  // It is no news once the rest has come.
  for (const id of messageIds) drawn.add(keyOf(cid, id));
  const mark = markOf(cid);
  if (!mark.last || !messageIds.includes(mark.last)) return;
  untold.delete(cid);
  if (mark.unseen === 0) return;
  keepMarks([[cid, {...mark, unseen: 0}]]);
  tellMark(cid);
}

/** Takes in the top of the page's list, and gives it as the user has to see it. */
export function takeTop(rows: SessionMeta[]): SessionMeta[] {
  top = rows;
  const shown = takeRows(rows);
  tellUnreadNews(shown.filter(row => writerOf(row) === 'BUYER'));
  return shown;
}

/** What comes in the conversation that the page has open is told by its messages, once its row agrees. */
export function takeOpen({cid, name, messages, isComing, ...row}: SessionDetail): void {
  enter(cid);
  noteShown(
    cid,
    messages.map(({messageId}) => messageId),
  );
  const mark = markOf(cid);
  const isRead = isInView(cid);
  const newest = messages.at(-1);
  const lastKnown = messages.findLastIndex(
    ({messageId}) => messageId === mark.last || drawn.has(keyOf(cid, messageId)),
  );
  const isWhole = !isComing && !isOld(row, mark);
  if (isWhole && !isRead) for (const {messageId} of messages) drawn.add(keyOf(cid, messageId));
  if (!isWhole || !newest) return;
  // The newest may come first, and some rows name a message that the page never draws.
  const isLater = ({time}: typeof newest) => lastKnown >= 0 || (mark.at > 0 && Number(time) > mark.at);
  const news = messages.slice(lastKnown + 1).filter(message => message.role === 'BUYER' && isLater(message));
  const unseen = isRead ? 0 : mark.unseen + news.length;
  const counted = isTold(cid) ? row.unreadCount : Math.min(row.unreadCount, mark.counted);
  if (counted < mark.counted) clicked.delete(cid);
  // The row may be read once more before the page tells of it anew.
  top = top.map(listed => (listed.cid === cid ? {...listed, unreadCount: counted} : listed));
  keepMarks([
    [cid, {last: newest.messageId, at: Number(row.modifyTime) || 0, by: newest.role, unseen, counted}],
  ]);
  if (unseen !== mark.unseen) tellMark(cid);
  if (isRead) untold.delete(cid);
  else if (news.length > 0) untold.add(cid);
  const last = messages.findLast(({role}) => role === 'BUYER');
  const lastMessageContent =
    !last || row.lastMsgId === last.messageId ? row.lastMessageContent : last.content;
  tellUnreadNews([{cid, name, unreadCount: unseen, lastMessageContent, contactTime: row.contactTime ?? ''}]);
}

/** Raises an event for what the user has not been told of, and does not read now. */
function tellUnreadNews(rows: UnreadNews['sessions']): void {
  const sessions = rows.filter(({cid}) => !isInView(cid) && untold.delete(cid));
  if (sessions.length > 0)
    oneTalkEventEmitter.emit('NEW_TM_UNREAD_MESSAGES', {sessions, timestamp: Date.now()});
}

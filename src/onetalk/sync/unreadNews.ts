import {isRecord} from '@/core/readers';
import {failureText} from '@/core/request/failureText';
import {getGlobalStorageManager} from '@/core/storage/instances';
import {STORAGE_NAMESPACES} from '@/core/storage/keys';
import type {StorageOptions} from '@/core/storage/types';
import {onOneTalkEvent, oneTalkEventEmitter} from '../eventHub';
import type {SessionDetail, SessionMeta, UnreadNews} from '../protocol';
import {addUnseen, isInView, noteSeen, unseenIn} from './unseen';

// Removed with all else that belongs to an account when another one takes over the device.
const STORED: StorageOptions = {namespace: STORAGE_NAMESPACES.USER, type: 'local'};
const KEY = 'toldInboxMessages';
const LONGEST_MEMORY = 500;
/** Some rows name a newest message that the page never draws. It is awaited no longer than that. */
const OPENS_WITHIN_MS = 20_000;

/** By conversation: the last unread message that the user was told of. It outlives a restart of the app. */
let told: Promise<Map<string, string>> | undefined;
/** The top of the page's list, as it last came. */
let top: SessionMeta[] = [];
/** The conversation that the page was last told to open, with its newest message by then. */
let opening: {cid: string; newest: string; at: number} | undefined;
/**
 * What the page has shown of the conversation that it has open. Until that is whole, older messages are still coming; while
 * it is quiet, none is expected.
 */
let open: {cid: string; known: Set<string>; isWhole: boolean; isQuiet: boolean} | undefined;

onOneTalkEvent('OvraLogout', () => (told = undefined));
onOneTalkEvent('OneTalkPageLoaded', () => {
  top = [];
  opening = undefined;
  open = undefined;
});
onOneTalkEvent('CONVERSATION_CHANGED', takeOpen);

async function loadTold(): Promise<Map<string, string>> {
  const stored = await getGlobalStorageManager()
    .get(KEY, STORED)
    .catch(() => null);
  return new Map(isRecord(stored) ? Object.entries(stored).map(([cid, id]) => [cid, String(id)]) : []);
}

type News = UnreadNews['sessions'][number] & {message: string};

/** The rows as the user has to see them, whatever the page counts: that says nothing of the conversation it has open. */
export const withUnseen = (rows: SessionMeta[]): SessionMeta[] =>
  rows.map(row => {
    const isFollowed = open?.isWhole && row.cid === open.cid;
    const unreadCount = unseenIn(row.cid) || (isFollowed ? 0 : row.unreadCount);
    return unreadCount === row.unreadCount ? row : {...row, unreadCount};
  });

/** The rows have not moved, but the user has more to see in them, or less. */
function showTopAgain(): void {
  if (top.length > 0) oneTalkEventEmitter.emit('SESSION_LIST_CHANGED', withUnseen(top));
}

/** The user has the conversation's newest messages in front of him. */
export function seeConversation(cid: string): void {
  if (unseenIn(cid) === 0) return;
  noteSeen(cid);
  showTopAgain();
}

const listed = (cid: string) => top.find(row => row.cid === cid);

/** The page counts a conversation as read once it opens it. */
function keepCount(cid: string): void {
  // What has come in the open one is counted by its messages, and he may have read it there.
  if (cid !== open?.cid && unseenIn(cid) === 0) addUnseen(cid, listed(cid)?.unreadCount ?? 0);
}

/** The page is about to open a conversation. */
export function noteOpening(cid: string): void {
  opening = {cid, newest: listed(cid)?.lastMsgId ?? '', at: Date.now()};
  keepCount(cid);
}

/** Takes in the top of the page's list, and gives it as the user has to see it. */
export function takeTop(rows: SessionMeta[]): SessionMeta[] {
  const counts = new Map(top.map(({cid, unreadCount}) => [cid, unreadCount]));
  top = rows;
  const news: News[] = [];
  for (const {cid, name, unreadCount, lastMsgId, lastMessageContent, contactTime} of rows) {
    const before = counts.get(cid);
    // What the seller's side writes, be it by itself, leaves the count as it was.
    if (!cid || unreadCount === 0 || unreadCount === before) continue;
    if (unseenIn(cid) > 0 && cid !== open?.cid && before !== undefined) addUnseen(cid, unreadCount - before);
    const count = unseenIn(cid) || unreadCount;
    const message = lastMsgId || lastMessageContent;
    news.push({cid, name, unreadCount: count, lastMessageContent, contactTime, message});
  }
  void tellUnreadNews(news);
  return withUnseen(rows);
}

/** The page counts nothing as unread in the conversation that it has open. What comes there is told by its messages. */
export function takeOpen({cid, name, messages, isComing, ...row}: SessionDetail): void {
  // After a load the page may open one by itself.
  if (cid !== opening?.cid) keepCount(cid);
  const keys = messages.map(({messageId, role, time}) => messageId || `${role} ${time}`);
  const before = open?.cid === cid ? open : {known: new Set<string>(), isWhole: false, isQuiet: false};
  // The messages may come piecemeal, and he may write while they do.
  const isOpening = opening?.cid === cid && Date.now() - opening.at < OPENS_WITHIN_MS;
  const newest = isOpening ? opening?.newest : undefined;
  const wasWhole = before.isWhole || (before.isQuiet && !newest);
  const opened = newest && !wasWhole ? keys.indexOf(newest) : -1;
  const lastKnown = opened >= 0 ? opened : keys.findLastIndex(key => before.known.has(key));
  const isNews = opened >= 0 || (wasWhole && (lastKnown >= 0 || before.known.size === 0));
  const fromBuyer = isNews ? messages.slice(lastKnown + 1).filter(({role}) => role === 'BUYER') : [];
  open = {
    cid,
    known: new Set([...before.known, ...keys]),
    isWhole: wasWhole || opened >= 0,
    isQuiet: !isComing,
  };
  if (open.isWhole && !before.isWhole) showTopAgain();

  const last = fromBuyer.at(-1);
  if (!last) return;
  const message = last.messageId || last.content;
  const lastMessageContent = row.lastMsgId === message ? row.lastMessageContent : last.content;
  addUnseen(cid, fromBuyer.length);
  showTopAgain();
  const {contactTime = ''} = row;
  void tellUnreadNews([{cid, name, unreadCount: unseenIn(cid), lastMessageContent, contactTime, message}]);
}

/** Raises an event for what the user has not been told of, and does not read now. */
async function tellUnreadNews(unread: News[]): Promise<void> {
  if (unread.length === 0) return;
  const known = await (told ??= loadTold());
  const unknown = unread.filter(({cid, message}) => known.get(cid) !== message);
  if (unknown.length === 0) return;
  for (const {cid, message} of unknown) {
    // The longest ago told go first.
    known.delete(cid);
    known.set(cid, message);
  }
  const kept = [...known].slice(-LONGEST_MEMORY);
  getGlobalStorageManager()
    .set(KEY, Object.fromEntries(kept), STORED)
    .catch((failure: unknown) =>
      console.error('[OneTalk:tellUnreadNews] Failed to remember:', failureText(failure)),
    );
  const sessions = unknown.filter(({cid}) => !isInView(cid)).map(({message: _told, ...session}) => session);
  if (sessions.length > 0)
    oneTalkEventEmitter.emit('NEW_TM_UNREAD_MESSAGES', {sessions, timestamp: Date.now()});
}

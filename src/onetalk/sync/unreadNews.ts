import {isRecord} from '@/core/readers';
import {failureText} from '@/core/request/failureText';
import {getGlobalStorageManager} from '@/core/storage/instances';
import {STORAGE_NAMESPACES} from '@/core/storage/keys';
import type {StorageOptions} from '@/core/storage/types';
import {onOneTalkEvent, oneTalkEventEmitter} from '../eventHub';
import type {SessionDetail, SessionMeta, UnreadNews} from '../protocol';
import {addUnseen, isInView, noteSeen, unseenIn, withUnseen} from './unseen';

// Removed with all else that belongs to an account when another one takes over the device.
const STORED: StorageOptions = {namespace: STORAGE_NAMESPACES.USER, type: 'local'};
const KEY = 'toldInboxMessages';
const LONGEST_MEMORY = 500;

/** By conversation: the last unread message that the user was told of. It outlives a restart of the app. */
let told: Promise<Map<string, string>> | undefined;
/** The top of the page's list, as it last came. */
let top: SessionMeta[] = [];
/** What the page has shown of the conversation that it has open. Until that is whole, older messages are still coming. */
let open: {cid: string; known: Set<string>; isWhole: boolean} | undefined;

onOneTalkEvent('OvraLogout', () => (told = undefined));
onOneTalkEvent('OneTalkPageLoaded', () => {
  top = [];
  open = undefined;
});
onOneTalkEvent('CONVERSATION_CHANGED', takeOpen);

async function loadTold(): Promise<Map<string, string>> {
  const stored = await getGlobalStorageManager()
    .get(KEY, STORED)
    .catch(() => null);
  return new Map(isRecord(stored) ? Object.entries(stored).map(([cid, id]) => [cid, String(id)]) : []);
}

const tell = (sessions: UnreadNews['sessions']) =>
  oneTalkEventEmitter.emit('NEW_TM_UNREAD_MESSAGES', {sessions, timestamp: Date.now()});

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

/** Takes in the top of the page's list, and gives it as the user has to see it. */
export function takeTop(rows: SessionMeta[]): SessionMeta[] {
  const counts = new Map(top.map(({cid, unreadCount}) => [cid, unreadCount]));
  top = rows;
  for (const {cid, isOpen, unreadCount} of rows) {
    // A call has opened it.
    if (cid && isOpen && unreadCount === 0) addUnseen(cid, counts.get(cid) ?? 0);
  }
  // What the seller's side writes, be it by itself, leaves the count as it was.
  void tellUnreadNews(
    rows.filter(({cid, unreadCount}) => unreadCount > 0 && unreadCount !== counts.get(cid)),
  );
  return withUnseen(rows);
}

/** Raises an event for those of the page's unread messages that are new to the user. */
async function tellUnreadNews(unread: readonly SessionMeta[]): Promise<void> {
  if (unread.length === 0) return;
  const known = await (told ??= loadTold());
  let isChanged = false;
  const news = unread.filter(({cid, lastMsgId, lastMessageContent}) => {
    const message = lastMsgId || lastMessageContent;
    if (!cid || known.get(cid) === message) return false;
    // The longest ago told go first.
    known.delete(cid);
    known.set(cid, message);
    isChanged = true;
    return !isInView(cid);
  });
  if (!isChanged) return;
  const kept = [...known].slice(-LONGEST_MEMORY);
  getGlobalStorageManager()
    .set(KEY, Object.fromEntries(kept), STORED)
    .catch((failure: unknown) =>
      console.error('[OneTalk:tellUnreadNews] Failed to remember:', failureText(failure)),
    );
  if (news.length === 0) return;
  tell(
    news.map(({cid, name, unreadCount, lastMessageContent, contactTime}) => ({
      cid: cid ?? '',
      name,
      unreadCount: unreadCount + unseenIn(cid),
      lastMessageContent,
      contactTime,
    })),
  );
}

/** The page counts nothing as unread in the conversation that it has open. What comes there is told by its messages. */
function takeOpen({cid, name, messages, isComing, ...row}: SessionDetail): void {
  const before = open?.cid === cid ? open : {cid, known: new Set<string>(), isWhole: false};
  const keys = messages.map(({messageId, role, time}) => messageId || `${role} ${time}`);
  const lastKnown = keys.findLastIndex(key => before.known.has(key));
  const isNews = before.isWhole && (lastKnown >= 0 || before.known.size === 0);
  const news = isNews ? messages.slice(lastKnown + 1).filter(({role}) => role === 'BUYER') : [];
  open = {cid, known: new Set([...before.known, ...keys]), isWhole: before.isWhole || !isComing};

  const last = news.at(-1);
  if (!last || isInView(cid)) return;
  addUnseen(cid, news.length);
  showTopAgain();
  const lastMessageContent = row.lastMsgId === last.messageId ? row.lastMessageContent : last.content;
  tell([{cid, name, unreadCount: unseenIn(cid), lastMessageContent, contactTime: row.contactTime ?? ''}]);
}

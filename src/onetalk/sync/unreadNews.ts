import {AppState} from 'react-native';
import {isRecord} from '@/core/readers';
import {failureText} from '@/core/request/failureText';
import {getGlobalStorageManager} from '@/core/storage/instances';
import {STORAGE_NAMESPACES} from '@/core/storage/keys';
import type {StorageOptions} from '@/core/storage/types';
import {onOneTalkEvent, oneTalkEventEmitter} from '../eventHub';
import type {SessionMeta} from '../protocol';

// Removed with all else that belongs to an account when another one takes over the device.
const STORED: StorageOptions = {namespace: STORAGE_NAMESPACES.USER, type: 'local'};
const KEY = 'toldInboxMessages';
const LONGEST_MEMORY = 500;

/** By conversation: the last unread message that the user was told of. It outlives a restart of the app. */
let told: Promise<Map<string, string>> | undefined;
onOneTalkEvent('OvraLogout', () => (told = undefined));

let inView: string | undefined;

/** Names the conversation that the user reads. Until the returned function is called, its messages need no word. */
export function noteConversationInView(cid: string): () => void {
  inView = cid;
  return () => {
    if (inView === cid) inView = undefined;
  };
}

/** Whether the user reads this conversation now. */
export const isInView = (cid: string): boolean => cid === inView && AppState.currentState !== 'background';

async function loadTold(): Promise<Map<string, string>> {
  const stored = await getGlobalStorageManager()
    .get(KEY, STORED)
    .catch(() => null);
  return new Map(isRecord(stored) ? Object.entries(stored).map(([cid, id]) => [cid, String(id)]) : []);
}

/** Raises an event for the unread messages among these rows that are new to the user. */
export async function tellUnreadNews(sessions: readonly SessionMeta[]): Promise<void> {
  const known = await (told ??= loadTold());
  let isChanged = false;
  const news = sessions.filter(({cid, unreadCount, lastMsgId, lastMessageContent}) => {
    const message = lastMsgId || lastMessageContent;
    if (!cid || unreadCount === 0 || known.get(cid) === message) return false;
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
  oneTalkEventEmitter.emit('NEW_TM_UNREAD_MESSAGES', {
    sessions: news.map(({cid, name, unreadCount, lastMessageContent, contactTime}) => ({
      cid: cid ?? '',
      name,
      unreadCount,
      lastMessageContent,
      contactTime,
    })),
    timestamp: Date.now(),
  });
}

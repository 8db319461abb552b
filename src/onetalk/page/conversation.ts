import type {ConversationRef, SessionDetail} from '../protocol';
import {cardsOf} from './customer';
import {post} from './ground/channel';
import {findAll, wait} from './ground/dom';
import type {GoOn} from './ground/dispatcher';
import {guarded} from './ground/guarded';
import {logOf} from './ground/log';
import {memory, type Opening} from './ground/memory';
import {SILENCE_MS} from './ground/silence';
import {findSession, type ConversationName} from './list/findSession';
import {cidOf} from './list/listElements';
import {hasReachedTop, readAhead} from './messages/olderMessages';
import {messageIdOf, withMessages} from './messages/readMessage';
import {clickSessionItem, hasLeft, isChatBehind, isUnmarked, openVisit} from './opening';
import {CHAT, MESSAGE} from './selectors';

const LOOK_EVERY_MS = 200;
/** At so many looks in a row the clicked row may still be unmarked. */
const LOOKS_UNTIL_MARKED = 25;
/** They tell one state of a conversation from another. */
const LAST_SHOWN = 30;

/** Whether the newest message has yet to be drawn. Some rows name one that never is, such as a notice of the page's. */
function isStillComing(opening: Opening, ids: string[]): boolean {
  const id = opening.detail.lastMsgId;
  if (!id || ids.includes(id)) return false;
  if (opening.awaited?.id !== id) opening.awaited = {id, since: Date.now()};
  return Date.now() - opening.awaited.since < SILENCE_MS;
}

/** The conversation and its buyer as they are drawn now. */
export function extractChatSessionInfo(opening: Opening): SessionDetail {
  const {cid} = opening;
  const nodes = findAll(CHAT.message);
  const ids = nodes.map(messageIdOf).filter(Boolean);
  for (const id of ids) memory.messageOwners.set(id, cid);
  return {
    ...withMessages(opening.detail, nodes),
    shown: nodes.slice(-LAST_SHOWN).map(node => ({
      messageId: messageIdOf(node),
      role: node.matches(MESSAGE.fromSeller) ? 'SELLER' : 'BUYER',
    })),
    ...(isStillComing(opening, ids) && {isComing: true}),
    ...(hasReachedTop(opening) && {hasReachedTop: true}),
    ...cardsOf(opening),
  };
}

/** Waits as long as the page takes. False when it has gone on to another conversation, or has not followed the click. */
export async function messagesArrive(opening: Opening): Promise<boolean> {
  let looksUnmarked = 0;
  while (isChatBehind(opening) || isUnmarked(opening)) {
    if (hasLeft(opening)) return false;
    looksUnmarked = isUnmarked(opening) ? looksUnmarked + 1 : 0;
    if (looksUnmarked === LOOKS_UNTIL_MARKED) {
      logOf('extractChatSessionInfo').error('Selected session not found');
      return false;
    }
    await wait(LOOK_EVERY_MS);
  }
  return !hasLeft(opening);
}

/** The open conversation as it is drawn now; null while that is not yet its own. */
export function readOpenSession(conversation?: ConversationRef): SessionDetail | null {
  const opening = openVisit(conversation?.ali_inquirer_id);
  return opening && !isChatBehind(opening) ? extractChatSessionInfo(opening) : null;
}

/** The page counts nothing that has come in its open conversation, and the next look is already at another one. */
function tellBeforeLeaving(next: Element): void {
  const [newest] = findAll(CHAT.message).map(messageIdOf).filter(Boolean).slice(-1);
  if (!newest || memory.toldConversation?.includes(`"messageId":${JSON.stringify(newest)}`)) return;
  const opening = openVisit();
  if (!opening || opening.cid === cidOf(next) || isChatBehind(opening)) return;
  post({type: 'EVENT', name: 'CONVERSATION_CHANGED', data: {session: extractChatSessionInfo(opening)}});
}

export async function loadSessionDetail(name: ConversationName, goOn?: GoOn): Promise<SessionDetail | null> {
  memory.turn++;
  const row = await findSession(name);
  if (!row) return null;
  guarded('tellBeforeLeaving', () => tellBeforeLeaving(row));
  const opening = clickSessionItem(row);
  goOn?.();
  if (!(await messagesArrive(opening))) return null;
  void readAhead(opening);
  return extractChatSessionInfo(opening);
}

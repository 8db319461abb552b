import type {SessionDetail} from '../protocol';
import {withCustomer} from './customer';
import {attributeOf, find, findAll, wait} from './ground/dom';
import type {GoOn} from './ground/dispatcher';
import {logOf} from './ground/log';
import {memory} from './ground/memory';
import {findSession, type ConversationName} from './list/findSession';
import {selectedRow} from './list/listElements';
import {detailOf} from './list/readRow';
import {withMessages} from './messages/readMessage';
import {
  clickSessionItem,
  hasLeft,
  isChatBehind,
  isMessageShown,
  isUnmarked,
  openVisit,
  type Visit,
} from './opening';
import {CHAT, MESSAGE_ATTRIBUTE} from './selectors';

export const LOOK_EVERY_MS = 200;
/** The row may tell of a message that the chat shows a moment later, or cannot show with its id. */
const LOOKS_FOR_NEWEST = 15;
/** At so many looks in a row the clicked row may still be unmarked. */
const LOOKS_UNTIL_MARKED = 10;
const LOOKS_UNTIL_STILL = 20;

const log = logOf('extractChatSessionInfo');

/** What distinguishes one state of the chat from the next, whatever the length of both. */
function chatState(): string {
  const nodes = findAll(CHAT.message);
  const keyOf = (node?: Element) => (node ? attributeOf(node, MESSAGE_ATTRIBUTE.clickInfo) : '');
  return [nodes.length, keyOf(nodes[0]), keyOf(nodes[nodes.length - 1])].join();
}

/** What comes may be drawn piece by piece. */
export async function untilStill(): Promise<void> {
  let before = chatState();
  for (let look = 0; look < LOOKS_UNTIL_STILL; look++) {
    await wait(LOOK_EVERY_MS);
    const now = chatState();
    if (now === before) return;
    before = now;
  }
}

/** Waits as long as the page takes. False when it has gone on to another conversation, or has not followed the click. */
export async function messagesArrive(visit: Visit): Promise<boolean> {
  const {opening} = visit;
  let looksUnmarked = 0;
  while (isChatBehind(opening)) {
    if (hasLeft(visit)) return false;
    looksUnmarked = isUnmarked(opening) ? looksUnmarked + 1 : 0;
    if (looksUnmarked === LOOKS_UNTIL_MARKED) {
      log.error('Selected session not found');
      return false;
    }
    await wait(LOOK_EVERY_MS);
  }
  if (opening.lastStretch === undefined) await untilStill();
  for (let look = 0; look < LOOKS_FOR_NEWEST && !hasLeft(visit); look++) {
    const {lastMsgId} = opening.detail;
    if ((!lastMsgId || isMessageShown(lastMsgId)) && !find(CHAT.comingPicture)) break;
    await wait(LOOK_EVERY_MS);
  }
  return !hasLeft(visit) && !isUnmarked(opening) && !isChatBehind(opening);
}

/** Fewer messages than the page draws at once are the first ones. Of as many nobody can tell. */
export function isAtTop({opening}: Visit): boolean {
  opening.lastStretch ??= findAll(CHAT.message).length;
  return opening.lastStretch < CHAT.stretch;
}

export async function extractChatSessionInfo(visit: Visit): Promise<SessionDetail | null> {
  if (!(await messagesArrive(visit))) return null;
  const row = selectedRow();
  if (row) visit.detail = detailOf(row);
  const detail = withMessages(visit.detail, findAll(CHAT.message));
  return isAtTop(visit) ? {...detail, hasReachedTop: true} : detail;
}

/** The open conversation as it is drawn now; null while that is not yet its own. */
export function readOpenSession(): SessionDetail | null {
  const visit = openVisit();
  if (!visit || isChatBehind(visit.opening)) return null;
  return withMessages(withCustomer(visit), findAll(CHAT.message));
}

export async function loadSessionDetail(name: ConversationName, goOn?: GoOn): Promise<SessionDetail | null> {
  memory.turn++;
  const row = await findSession(name);
  if (!row) return null;
  const visit = clickSessionItem(row);
  goOn?.();
  return extractChatSessionInfo(visit);
}

import type {SessionDetail} from '../protocol';
import {findAll, wait} from './ground/dom';
import {logOf} from './ground/log';
import {memory, type Opening} from './ground/memory';
import {findSession, type ConversationName} from './list/findSession';
import {drawnRow, selectedRow} from './list/listElements';
import {detailOf} from './list/readRow';
import {withMessages} from './messages/readMessage';
import {clickSessionItem, currentOpening, isChatBehind} from './opening';
import {CHAT} from './selectors';

/** For the page to finish drawing what has come. */
export const SETTLE_MS = 1000;

const LOOK_EVERY_MS = 200;
const LOOKS_FOR_LATE_MESSAGES = 8000 / LOOK_EVERY_MS;

const log = logOf('extractChatSessionInfo');

/** A call's hold on one conversation. It answers for that one or not at all. */
export interface Visit {
  opening: Opening;
  /** The row as it last stood. It may be out of the drawn part for a while. */
  detail: SessionDetail;
}

export const hasLeft = ({opening}: Visit) => currentOpening() !== opening;

/** The page draws the row, but marks none as open. */
export const isUnmarked = ({opening}: Visit) => !selectedRow() && drawnRow(opening.cid) !== null;

export async function openRow(row: HTMLElement): Promise<Visit> {
  const detail = detailOf(row);
  return {detail, opening: await clickSessionItem(row)};
}

/** False when the conversation's own messages do not come, or another is opened meanwhile. */
export async function messagesArrive(visit: Visit): Promise<boolean> {
  let looks = 0;
  for (; !hasLeft(visit) && isChatBehind(visit.opening); looks++) {
    if (looks === LOOKS_FOR_LATE_MESSAGES) {
      log.warn('the messages did not come for', visit.opening.cid);
      return false;
    }
    await wait(LOOK_EVERY_MS);
  }
  // The cards follow the messages.
  if (looks > 0) await wait(SETTLE_MS);
  return !hasLeft(visit);
}

export async function extractChatSessionInfo(visit: Visit): Promise<SessionDetail | null> {
  await wait(SETTLE_MS);
  if (isUnmarked(visit)) {
    log.error('Selected session not found');
    return null;
  }
  if (!(await messagesArrive(visit)) || isChatBehind(visit.opening)) return null;
  const row = selectedRow();
  if (row) visit.detail = detailOf(row);
  return withMessages(visit.detail, findAll(CHAT.message));
}

export async function loadSessionDetail(name: ConversationName): Promise<SessionDetail | null> {
  memory.turn++;
  const row = await findSession(name);
  return row && extractChatSessionInfo(await openRow(row));
}

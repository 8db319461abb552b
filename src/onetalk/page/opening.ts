// After a click the page marks the row at once, but shows the former buyer's messages and cards until the
// new ones have come, however long that takes. This file tells the two apart.
import type {SessionDetail} from '../protocol';
import {find, findAll, findFirst, textOf} from './ground/dom';
import {memory, type Opening} from './ground/memory';
import {drawnRow, getSessionListScrollContainer, selectedRow} from './list/listElements';
import {centreList, placeOf} from './list/listScrolling';
import {detailOf} from './list/readRow';
import {messageIdOf} from './messages/readMessage';
import {ACTIVITY, CHAT, CUSTOMER} from './selectors';

/** So long the page may take to do anything at all about a click. */
const AFTER_CLICK_MS = 700;

const shownMessageIds = () => findAll(CHAT.message).map(messageIdOf).filter(Boolean);
export const isMessageShown = (id: string) => shownMessageIds().includes(id);
const cardText = () => textOf(findFirst(CUSTOMER.cards)) + textOf(find(CUSTOMER.country));
const activityText = () => textOf(find(ACTIVITY.card));

/** A call's hold on one conversation. It answers for that one or not at all. */
export interface Visit {
  opening: Opening;
  detail: SessionDetail;
}

/** The selected row's. One that the seller has opened by hand, or the page by itself, is taken as it stands. */
function openingOf(row: Element): Opening {
  const detail = detailOf(row);
  if (memory.opening?.cid === detail.cid) {
    memory.opening.detail = detail;
    return memory.opening;
  }
  memory.opening = {
    cid: detail.cid,
    detail,
    clickedAt: 0,
    lastMessageId: '',
    followsEmptyChat: false,
    foreignMessageIds: new Set(),
    formerCard: '',
    formerActivity: '',
  };
  return memory.opening;
}

function beginOpening(row: Element): Opening {
  const detail = detailOf(row);
  const {cid, lastMsgId} = detail;
  const shown = shownMessageIds();
  // Back from a conversation that never came, the page still shows this one's own messages.
  const foreignMessageIds = new Set(shown.includes(lastMsgId) ? [] : shown);
  // The page may still be fetching an earlier conversation, and show it after this click: its messages are foreign too.
  memory.lastMessageIds.forEach((id, other) => other !== cid && foreignMessageIds.add(id));
  memory.lastMessageIds.set(cid, lastMsgId);
  memory.opening = {
    cid,
    detail,
    clickedAt: Date.now(),
    lastMessageId: lastMsgId,
    followsEmptyChat: memory.opening !== undefined && !find(CHAT.message),
    foreignMessageIds,
    formerCard: cardText(),
    formerActivity: activityText(),
  };
  return memory.opening;
}

export function clickSessionItem(row: HTMLElement): Visit {
  const opening = row === selectedRow() ? openingOf(row) : beginOpening(row);
  // The list alone is moved: `scrollIntoView` would also scroll the app around the page's frame.
  const scroller = getSessionListScrollContainer();
  if (scroller) centreList(scroller, placeOf(row, scroller) + row.offsetHeight / 2);
  row.click();
  return {opening, detail: opening.detail};
}

/** What the page has open, as far as it can be told: its row need not be drawn. */
export function currentOpening(): Opening | undefined {
  const row = selectedRow();
  return row ? openingOf(row) : memory.opening;
}

/** The page draws the row, but marks none as open. */
export const isUnmarked = ({cid}: Opening) => !selectedRow() && drawnRow(cid) !== null;

/** The page's present stay in a conversation: in this one, where a call names it. */
export function openVisit(cid?: string): Visit | null {
  const opening = currentOpening();
  if (!opening || isUnmarked(opening) || (cid !== undefined && opening.cid !== cid)) return null;
  return {opening, detail: opening.detail};
}

export const hasLeft = ({opening}: Visit) => currentOpening() !== opening;

/** Whether the chat is not yet that of the opened conversation. */
export function isChatBehind(opening: Opening): boolean {
  const {clickedAt, lastMessageId, followsEmptyChat, foreignMessageIds, formerCard} = opening;
  const shown = shownMessageIds();
  if (lastMessageId && shown.includes(lastMessageId)) return false;
  if (Date.now() - clickedAt < AFTER_CLICK_MS) return true;
  if (find(CHAT.message)) return shown.some(id => foreignMessageIds.has(id));
  if (lastMessageId) return find(CHAT.scroller) !== null;
  // One empty chat looks like another. Only the card, which comes after it, tells that the buyer has changed.
  return followsEmptyChat && cardText() === formerCard;
}

const isBehind = (former: string, now: string) => now === '' || now === former;

/** Whether the card is missing, or still that of the buyer before. */
export const isCardBehind = ({formerCard}: Opening) => isBehind(formerCard, cardText());
export const isActivityBehind = ({formerActivity}: Opening) => isBehind(formerActivity, activityText());

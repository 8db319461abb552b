// After a click the page marks the row at once, but shows the former buyer's messages and cards until the
// new ones have come, however long that takes. This file tells the two apart.
import type {SessionDetail} from '../protocol';
import {find, findAll, findFirst, textOf} from './ground/dom';
import {memory, type Opening} from './ground/memory';
import {cidOf, drawnRow, getSessionListScrollContainer, selectedRow} from './list/listElements';
import {centreList, placeOf} from './list/listScrolling';
import {detailOf} from './list/readRow';
import {messageIdOf} from './messages/readMessage';
import {ACTIVITY, CHAT, CUSTOMER} from './selectors';

/** So long the page may leave its mark on the row before. */
const UNTIL_MARKED_MS = 5000;
/** So long the page may take to do anything at all about a click. */
const AFTER_CLICK_MS = 700;
/** A conversation that was clicked before, and never seen, may still come so late in the place of this one. */
const AFTER_HASTE_MS = 10_000;

const shownMessageIds = () => findAll(CHAT.message).map(messageIdOf).filter(Boolean);
export const isMessageShown = (id: string) => shownMessageIds().includes(id);
/** In which conversation a message stands, as far as that is known. */
const ownerOf = (message: Element) =>
  memory.messageOwners.get(messageIdOf(message)) ?? memory.namelessOwners.get(message);
const cardText = () => textOf(findFirst(CUSTOMER.cards)) + textOf(find(CUSTOMER.country));
const activityText = () => textOf(find(ACTIVITY.card));

const NO_CLICK = {clickedAt: 0, settlesInMs: 0, followsEmptyChat: false, formerCard: '', formerActivity: ''};

function enter(detail: SessionDetail, click: typeof NO_CLICK): Opening {
  const {cid, lastMsgId} = detail;
  if (lastMsgId) memory.messageOwners.set(lastMsgId, cid);
  memory.opening = {...click, cid, detail, lastMessageId: lastMsgId};
  return memory.opening;
}

/** The selected row's. The seller can open one by hand, and the page by itself. */
function openingOf(row: Element): Opening {
  const detail = detailOf(row);
  const {opening} = memory;
  if (opening?.cid === detail.cid) return Object.assign(opening, {detail, isMarked: true});
  const isAwaited = opening && !opening.isMarked && Date.now() - opening.clickedAt < UNTIL_MARKED_MS;
  return isAwaited ? opening : enter(detail, NO_CLICK);
}

function beginOpening(row: Element, former?: Opening): Opening {
  const detail = detailOf(row);
  // Back from a conversation that never came, the page still shows this one's own messages.
  const owner = !former || isMessageShown(detail.lastMsgId) ? detail.cid : former.cid;
  for (const message of findAll(CHAT.message)) {
    const id = messageIdOf(message);
    if (ownerOf(message) !== undefined) continue;
    if (id) memory.messageOwners.set(id, owner);
    else memory.namelessOwners.set(message, owner);
  }
  const isHasty = former !== undefined && isChatBehind(former);
  const formerText = (text: string, isBehind: (opening: Opening) => boolean) => {
    if (former && !isHasty && !isBehind(former)) memory.cardOwners.set(text, former.cid);
    return memory.cardOwners.get(text) === detail.cid ? '' : text;
  };
  return enter(detail, {
    clickedAt: Date.now(),
    settlesInMs: isHasty ? AFTER_HASTE_MS : AFTER_CLICK_MS,
    followsEmptyChat: former !== undefined && !find(CHAT.message),
    formerCard: formerText(cardText(), isCardBehind),
    formerActivity: formerText(activityText(), isActivityBehind),
  });
}

export function clickSessionItem(row: HTMLElement): Opening {
  // Perhaps one that the page has opened by itself.
  const former = currentOpening();
  const opening = former?.cid === cidOf(row) ? former : beginOpening(row, former);
  // The list alone is moved: `scrollIntoView` would also scroll the app around the page's frame.
  const scroller = getSessionListScrollContainer();
  if (scroller) centreList(scroller, placeOf(row, scroller) + row.offsetHeight / 2);
  row.click();
  return opening;
}

/** What the page has open, as far as it can be told: its row need not be drawn. */
export function currentOpening(): Opening | undefined {
  const row = selectedRow();
  return row ? openingOf(row) : memory.opening;
}

/** The page draws the row, but has not marked it as open. */
export const isUnmarked = ({cid}: Opening) => cidOf(selectedRow()) !== cid && drawnRow(cid) !== null;

/** The page's present stay in a conversation: in this one, where a call names it. */
export function openVisit(cid?: string): Opening | null {
  const opening = currentOpening();
  return !opening || isUnmarked(opening) || (cid !== undefined && opening.cid !== cid) ? null : opening;
}

export const hasLeft = (opening: Opening) => currentOpening() !== opening;

/** Whether the chat is not yet that of the opened conversation. */
export function isChatBehind(opening: Opening): boolean {
  const {cid, clickedAt, settlesInMs, lastMessageId, followsEmptyChat, formerCard} = opening;
  if (findAll(CHAT.message).some(message => (ownerOf(message) ?? cid) !== cid)) return true;
  if (lastMessageId && isMessageShown(lastMessageId)) return false;
  if (Date.now() - clickedAt < settlesInMs) return true;
  if (find(CHAT.message)) return false;
  if (lastMessageId) return find(CHAT.scroller) !== null;
  // One empty chat looks like another. Only the card, which comes after it, tells that the buyer has changed.
  return followsEmptyChat && cardText() === formerCard;
}

const isBehind = (former: string, now: string) => now === '' || now === former;

/** Whether the card is missing, or still that of the buyer before. */
export const isCardBehind = ({formerCard}: Opening) => isBehind(formerCard, cardText());
export const isActivityBehind = ({formerActivity}: Opening) => isBehind(formerActivity, activityText());

// After a click the page marks the row at once, but shows the former buyer's messages and cards until the
// new ones have come, however long that takes. This file tells the two apart.
import {attributeOf, find, findAll, findFirst, textOf, wait} from './ground/dom';
import {memory, type Opening} from './ground/memory';
import {cidOf, getSessionListScrollContainer, selectedRow} from './list/listElements';
import {centreList, placeOf} from './list/listScrolling';
import {messageIdOf} from './messages/readMessage';
import {ACTIVITY, CHAT, CUSTOMER, ROW_ATTRIBUTE} from './selectors';

const AFTER_CLICK_MS = 800;

const shownMessageIds = () => findAll(CHAT.message).map(messageIdOf).filter(Boolean);
const cardText = () => textOf(findFirst(CUSTOMER.cards)) + textOf(find(CUSTOMER.country));
const activityText = () => textOf(find(ACTIVITY.card));

/** The selected row's. One that the seller has opened by hand, or the page by itself, is taken as it stands. */
export function openingOf(row: Element): Opening {
  const cid = cidOf(row);
  if (memory.opening?.cid !== cid) {
    const nothingForeign = {foreignMessageIds: new Set<string>(), formerCard: '', formerActivity: ''};
    memory.opening = {cid, clickedAt: 0, hasMessages: false, followsEmptyChat: false, ...nothingForeign};
  }
  return memory.opening;
}

function beginOpening(row: Element): Opening {
  const cid = cidOf(row);
  const lastMessageId = attributeOf(row, ROW_ATTRIBUTE.lastMessageId);
  const shown = shownMessageIds();
  // Back from a conversation that never came, the page still shows this one's own messages.
  const foreignMessageIds = new Set(shown.includes(lastMessageId) ? [] : shown);
  // And that one may yet come, after this click.
  memory.lastMessageIds.forEach((id, other) => other !== cid && foreignMessageIds.add(id));
  memory.lastMessageIds.set(cid, lastMessageId);
  memory.opening = {
    cid,
    clickedAt: Date.now(),
    hasMessages: lastMessageId !== '',
    followsEmptyChat: memory.opening !== undefined && !find(CHAT.message),
    foreignMessageIds,
    formerCard: cardText(),
    formerActivity: activityText(),
  };
  return memory.opening;
}

export async function clickSessionItem(row: HTMLElement): Promise<Opening> {
  const opening = row === selectedRow() ? openingOf(row) : beginOpening(row);
  // The list alone is moved: `scrollIntoView` would also scroll the app around the page's frame.
  const scroller = getSessionListScrollContainer();
  if (scroller) centreList(scroller, placeOf(row, scroller) + row.offsetHeight / 2);
  row.click();
  await wait(AFTER_CLICK_MS);
  return opening;
}

/** What the page has open, as far as it can be told: its row need not be drawn. */
export function currentOpening(): Opening | undefined {
  const row = selectedRow();
  return row ? openingOf(row) : memory.opening;
}

/** Whether the chat is not yet that of the opened conversation. */
export function isChatBehind(opening: Opening): boolean {
  const {clickedAt, hasMessages, followsEmptyChat, foreignMessageIds, formerCard} = opening;
  // Timers may fire a moment early.
  if (Date.now() - clickedAt < AFTER_CLICK_MS * 0.9) return true;
  if (find(CHAT.message)) return shownMessageIds().some(id => foreignMessageIds.has(id));
  if (hasMessages) return find(CHAT.scroller) !== null;
  // One empty chat looks like another. Only the card, which comes after it, tells that the buyer has changed.
  return followsEmptyChat && cardText() === formerCard;
}

export const isCardBehind = ({formerCard}: Opening) => formerCard !== '' && formerCard === cardText();

export const isActivityBehind = ({formerActivity}: Opening) =>
  formerActivity !== '' && formerActivity === activityText();

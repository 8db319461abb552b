import type {StandConversation, StandMessage} from '../types.ts';
import {showCards} from './cards.ts';
import {element} from './element.ts';
import {moveUp, select, unlisted} from './list.ts';
import {comingMessage, wholeMessage} from './message.ts';
import {chooses, later, oneOf, options, save, state, upTo} from './store.ts';
import {showTransferLink} from './transfer.ts';

/** Of the messages that are fetched at once, the part that comes first. */
const NEWEST_PIECE = 0.3;
const OLDER_PIECE = 0.4;
/** So many messages at most are missing from what the browser had kept. */
const UNKEPT = 3;

interface View {
  conversation: StandConversation;
  /** The place of the oldest message that it shows. Undefined until the first ones come. */
  from?: number;
  nodes: Map<StandMessage, HTMLElement>;
  isFetching: boolean;
}

export const chat = element({class: 'message-container'});
let scroller = newScroller();
chat.append(scroller);
let view: View | undefined;

/** Messages that have not come to their conversations. */
const absent = new Set<StandMessage>();

export const openOne = () => view?.conversation;

function newScroller() {
  const made = element(
    {style: 'overflow-y:auto; height:600px', class: 'common-load-more'},
    '<p class="load-state"></p><i class="end-of-messages"></i>',
  );
  made.addEventListener('keydown', event => {
    if (event.key === 'ArrowUp' && made.scrollTop === 0) fetchOlder();
  });
  return made;
}

const partOf = (part: number) => Math.ceil(options().messagesAtOnce * part);

const toEnd = () => (scroller.scrollTop = scroller.scrollHeight);

/** Whoever reads the end stays there when something grows. */
function keepingEnd(change: () => void) {
  const isAtEnd = scroller.scrollHeight - scroller.scrollTop - scroller.clientHeight < 5;
  change();
  if (isAtEnd) toEnd();
}

/** Adds what the view lacks, and leaves the nodes that are there alone. */
function draw({conversation, from, nodes}: View) {
  if (from === undefined) return;
  scroller.querySelector('.load-state')!.textContent = from > 0 ? '上滑查看更多消息' : '没有更多消息了';
  let next: Element | null = scroller.querySelector('.end-of-messages');
  for (const message of conversation.messages.slice(from).reverse()) {
    if (absent.has(message)) continue;
    let node = nodes.get(message);
    if (!node) {
      node = comingMessage(message, keepingEnd);
      nodes.set(message, node);
      scroller.insertBefore(node, next);
    }
    next = node;
  }
}

/** On top come older messages, and the view stays on what it showed. */
function reachBack(current: View, place: number) {
  if (current !== view || current.from === undefined) return;
  const below = scroller.scrollHeight - scroller.scrollTop;
  current.from = Math.max(0, Math.min(current.from, place));
  draw(current);
  scroller.scrollTop = scroller.scrollHeight - below;
}

function reachBackTwice(current: View, place: number, goal: number, whenDone = () => {}) {
  reachBack(current, place);
  later('piece', () => {
    reachBack(current, goal);
    whenDone();
  });
}

function fetchOlder() {
  const current = view;
  if (!current?.from || current.isFetching) return;
  current.isFetching = true;
  later('older', () => {
    const {from = 0} = current;
    reachBackTwice(current, from - partOf(OLDER_PIECE), from - partOf(1), () => (current.isFetching = false));
  });
}

/** They follow once the page has asked the server. */
function leaveOutNewest(current: View) {
  const news = current.conversation.messages.slice(-1 - upTo(UNKEPT)).filter(message => !absent.has(message));
  for (const message of news) absent.add(message);
  later('sync', () => {
    for (const message of news) absent.delete(message);
    if (view) keepingEnd(() => draw(view!));
  });
}

function showNewest(current: View) {
  const old = [...scroller.querySelectorAll('.message-item-wrapper')];
  const {length} = current.conversation.messages;
  const {opens} = options();
  const first = Math.max(0, length - partOf(opens === 'newestFirst' ? NEWEST_PIECE : 1));
  if (opens === 'asKept') leaveOutNewest(current);

  function finish() {
    for (const node of old) node.remove();
    current.from = first;
    draw(current);
    toEnd();
    showTransferLink(chat, current.conversation);
    if (opens === 'newestFirst')
      later('piece', () => reachBackTwice(current, first - partOf(OLDER_PIECE), length - partOf(1)));
  }

  function replaceFrom(place: number) {
    if (current !== view) return;
    if (place <= first) return finish();
    old.pop()?.remove();
    current.from = place - 1;
    draw(current);
    toEnd();
    setTimeout(() => replaceFrom(place - 1), 15);
  }

  if (opens === 'newestFirst' && !chooses('emptiesOld')) return replaceFrom(length);
  const fresh = newScroller();
  scroller.replaceWith(fresh);
  scroller = fresh;
  setTimeout(() => current === view && finish(), 80);
}

export function openConversation(conversation: StandConversation, isClicked = true) {
  const current: View = {conversation, nodes: new Map(), isFetching: false};
  view = current;
  select(conversation, isClicked);
  location.replace(`#/chat/${encodeURIComponent(conversation.cid ?? '')}`);
  later('open', () => {
    if (current !== view) return;
    showNewest(current);
    showCards(conversation, () => current === view);
  });
}

export function closeConversation() {
  view = undefined;
  for (const node of scroller.querySelectorAll('.message-item-wrapper')) node.remove();
  showTransferLink(chat);
}

/**
 * Stores a message at once. The list's row and the open conversation show it later, now one first and now the other.
 */
export function addMessage(
  conversation: StandConversation,
  message: StandMessage,
  {wait = 0, whenShown = () => {}} = {},
) {
  conversation.messages.push(message);
  delete conversation.time;
  if (message.side === 'left') conversation.unread = (Number(conversation.unread) || 0) + 1;
  state.conversations = [conversation, ...state.conversations.filter(other => other !== conversation)];
  save();
  absent.add(message);
  unlisted.add(message);

  function comeToRow() {
    unlisted.delete(message);
    moveUp(conversation);
  }
  function comeToChat() {
    absent.delete(message);
    if (view?.conversation === conversation) keepingEnd(() => draw(view!));
    whenShown();
  }
  const [first, second] = chooses('rowFirst') ? [comeToRow, comeToChat] : [comeToChat, comeToRow];
  setTimeout(() => {
    first();
    later('lag', second);
  }, wait);
}

/** The same node gets its content anew. */
export function refreshMessage(message: StandMessage) {
  view?.nodes.get(message)?.replaceChildren(...wholeMessage(message).childNodes);
}

/** A new node takes the place of the message's, or of any. */
export function rebuildMessage(message = view && oneOf([...view.nodes.keys()])) {
  const old = message && view?.nodes.get(message);
  if (!old) return;
  const node = wholeMessage(message);
  old.replaceWith(node);
  view!.nodes.set(message, node);
}

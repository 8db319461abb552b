import {escapeHtml} from '../contents.ts';
import type {StandConversation, StandMessage} from '../types.ts';
import {clockTime, element, setAttributes} from './element.ts';
import {idOf} from './message.ts';
import {later, lengthOf, oneOf, options, save, state} from './store.ts';
import {drawWords} from './words.ts';

const ROW_HEIGHT = 60;
const VIEW_HEIGHT = 900;
const SPARE_ROWS = 5;
/** Of the rows that are fetched at once, the part that comes first. */
const FIRST_PIECE = 0.4;
const NEAR_END = 300;
const MINUTE = 60_000;
const BLINK = 150;

const rows = element({style: 'position:relative; height:0px'});
const scroller = element({style: `overflow-y:auto; height:${VIEW_HEIGHT}px`});
const sizer = element(
  {id: 'main-auto-sizer'},
  '<div class="filter-bar">全部 &nbsp; 未读 &nbsp; 已标记</div>',
);
const list = element({id: 'im-list'});
const container = element({class: 'im-conversation-list-container'});
scroller.append(rows);
sizer.append(scroller);
list.append(sizer);

/** As the rows show it. What is kept is already ahead while a new message has not come to its row. */
let order: StandConversation[] = [];
let count = 0;
let selected: StandConversation | undefined;
let marking: ReturnType<typeof later>;
let isFetching = false;
let willDraw = false;
let isBlank = false;

/** Messages that have not come to their rows. */
export const unlisted = new Set<StandMessage>();

const shown = new Map<HTMLElement, StandConversation>();

/** The browser has not kept it yet. */
const isRecent = ({time = 0}: StandMessage) => Date.now() - time < MINUTE;

const lastOf = ({messages}: StandConversation) => messages.filter(message => !unlisted.has(message)).pop();

function unreadIn({unread = 0, messages}: StandConversation) {
  const coming = messages.filter(message => message.side === 'left' && unlisted.has(message)).length;
  return typeof unread === 'number' ? Math.max(0, unread - coming) : unread;
}

function summary(message?: StandMessage): string {
  const template = document.createElement('template');
  template.innerHTML = message?.html ?? '';
  const content = template.content.querySelector('.session-rich-content');
  const words = content?.textContent?.trim().replace(/\s+/g, ' ');
  if (words) return drawWords(words);
  return content?.querySelector('img') ? '[图片]' : content?.querySelector('video') ? '[视频]' : '';
}

function rowTime(time?: number): string {
  const minutes = (Date.now() - (time ?? 0)) / MINUTE;
  if (minutes < 1) return '刚刚';
  return minutes < 60 ? `${Math.floor(minutes)}分钟前` : clockTime(time);
}

function fill(row: HTMLElement, conversation: StandConversation, place: number, isAnew = false) {
  const last = lastOf(conversation);
  const time = conversation.time ?? last?.time;
  setAttributes(row, {
    'data-unread-count': unreadIn(conversation),
    'data-modify-time': time,
    'data-lastmsg-id': last && idOf(last),
    'data-name': conversation.name,
    'data-ali-id': conversation.id,
    'data-cid': conversation.cid,
    style: `top:${place * ROW_HEIGHT}px`,
    class: `contact-item-container${conversation === selected ? ' selected' : ''}`,
  });
  const tags = (conversation.tags ?? []).map(
    ({text, color}) => `<span class="tag-item" style="background-color:${color}">${escapeHtml(text)}</span>`,
  );
  const flag = conversation.card?.flag;
  const parts = [
    flag ? `<i class="country-flag icbu-icon-flag-medium icbu-icon-flag-${flag}"></i>` : '',
    '<img class="level-tag-icon" src="/img/l2.png">',
    `<div class="tag-list">${tags.join('')}</div>`,
    `<div class="latest-msg"><span class="read-status">[已读]</span> ${summary(last)}</div>`,
    `<span class="contact-time">${rowTime(time)}</span>`,
  ];
  const next = element({}, parts.join(''));
  if (isAnew || next.innerHTML !== row.innerHTML) row.replaceChildren(...next.childNodes);
  shown.set(row, conversation);
}

/** The same for the same places, so that no row moves without a reason. */
const shuffled = (places: number[]) => places.toSorted((a, b) => ((a * 37) % 101) - ((b * 37) % 101));

export function drawList() {
  willDraw = false;
  if (isBlank) return;
  const first = Math.max(0, Math.floor(scroller.scrollTop / ROW_HEIGHT) - SPARE_ROWS);
  const end = Math.min(count, Math.ceil((scroller.scrollTop + VIEW_HEIGHT) / ROW_HEIGHT) + SPARE_ROWS);
  rows.style.height = `${count * ROW_HEIGHT}px`;
  while (rows.children.length < end - first) rows.append(element({}));
  while (rows.children.length > Math.max(0, end - first)) {
    shown.delete(rows.lastElementChild as HTMLElement);
    rows.lastElementChild!.remove();
  }
  const places = Array.from(rows.children, (_row, at) => first + at);
  const filled = options().shufflesRows ? shuffled(places) : places;
  filled.forEach((place, at) => fill(rows.children[at] as HTMLElement, order[place]!, place));
}

/** For a moment there is no row. Then all are made anew. */
export function blink() {
  isBlank = true;
  rows.replaceChildren();
  shown.clear();
  setTimeout(() => {
    isBlank = false;
    drawList();
  }, BLINK);
}

export function rebuildRow() {
  const row = oneOf([...shown.keys()]);
  if (row) fill(row, shown.get(row)!, parseInt(row.style.top, 10) / ROW_HEIGHT, true);
}

function addPortion() {
  const {rowsAtOnce} = options();
  const end = Math.min(order.length, count + rowsAtOnce);
  isFetching = true;
  count = Math.min(end, count + Math.ceil(rowsAtOnce * FIRST_PIECE));
  drawList();
  later('piece', () => {
    count = Math.min(order.length, Math.max(count, end));
    isFetching = false;
    drawList();
    fetchNearEnd();
  });
}

function fetchNearEnd() {
  const toEnd = count * ROW_HEIGHT - scroller.scrollTop - VIEW_HEIGHT;
  if (isFetching || count >= order.length || toEnd > NEAR_END) return;
  isFetching = true;
  later('fetch', addPortion);
}

function whenScrolled() {
  if (!willDraw) setTimeout(drawList, 50);
  willDraw = true;
  fetchNearEnd();
}

/** Only a click counts as reading. */
export function select(conversation: StandConversation, isClicked: boolean) {
  const mark = () => {
    selected = conversation;
    drawList();
  };
  clearTimeout(marking);
  if (isClicked && lengthOf('mark') > 0) marking = later('mark', mark);
  else mark();
  if (!isClicked) return;
  setTimeout(() => {
    conversation.unread = 0;
    save();
    drawList();
  }, 300);
}

export const firstRow = () => order[0];

/** A new message has come to its row. */
export function moveUp(conversation: StandConversation) {
  const place = order.indexOf(conversation);
  if (place < 0) return;
  order.splice(place, 1);
  order.unshift(conversation);
  if (place >= count) count++;
  drawList();
}

/** Shows the conversations that are kept now, from the first. */
export function restartList() {
  order = [...state.conversations];
  count = 0;
  selected = undefined;
  scroller.scrollTop = 0;
  addPortion();
}

export function arrangeList(home: HTMLElement) {
  const {variant} = options();
  sizer.id = variant === 'sizer' ? 'dnd-auto-sizer' : 'main-auto-sizer';
  document.getElementById('talk-tm-iframe')?.remove();
  home.prepend(container);
  if (variant !== 'frame') return;
  const frame = element({id: 'talk-tm-iframe'}, '', 'iframe') as HTMLIFrameElement;
  frame.addEventListener('load', () => frame.contentDocument?.body.append(container));
  home.prepend(frame);
}

export function startList(open: (conversation: StandConversation) => void) {
  container.append(list);
  scroller.addEventListener('scroll', whenScrolled);
  rows.addEventListener('click', event => {
    const row = (event.target as Element).closest<HTMLElement>('.contact-item-container');
    const conversation = row && shown.get(row);
    if (conversation && options().variant !== 'frame') open(conversation);
  });
  if (options().opens === 'asKept') {
    const news = state.conversations.flatMap(({messages}) => messages.slice(-1)).filter(isRecent);
    for (const message of news) unlisted.add(message);
    later('sync', () => {
      for (const message of news) unlisted.delete(message);
      drawList();
    });
  }
  restartList();
  setInterval(drawList, 1000);
}

import {escapeHtml} from '../contents.ts';
import type {StandConversation, StandMessage} from '../types.ts';
import {clockTime, element, setAttributes, setChildren} from './dom.ts';
import {conversationIn, openConversation} from './opening.ts';
import {delayOf, keepDrawn, options, shows, state} from './state.ts';

const ROW_PX = 60;
const VIEW_PX = 900;
const SPARE_ROWS = 5;
const ROWS_A_FETCH = 30;
const FETCH_WITHIN_PX = 300;
const REDRAW_MS = 50;
const MINUTE_MS = 60_000;

const KIND_NAMES: Record<string, string> = {
  50: '[询盘]',
  59: '[订单]',
  60: '[图片]',
  61: '[文件]',
  62: '[视频]',
};

function lastLine(message?: StandMessage): string {
  if (!message) return '';
  if (message.type !== 1) return KIND_NAMES[String(message.type)] ?? '[卡片]';
  return element(message.html).innerHTML;
}

function timeText(time: number): string {
  const minutes = Math.floor((Date.now() - time) / MINUTE_MS);
  if (minutes < 1) return '刚刚';
  if (minutes < 60) return `${minutes}分钟前`;
  return minutes < 24 * 60 ? clockTime(time) : new Date(time).toLocaleDateString('zh-CN');
}

function drawRow(row: HTMLElement, conversation: StandConversation, place: number): void {
  const {cid, id, name, unread = 0, tags = [], card, messages} = conversation;
  const last = messages.at(-1);
  const time = conversation.time ?? last?.time ?? Date.UTC(2026, 0, 1);
  setAttributes(row, {
    class: `contact-item-container${conversation === conversationIn('list') ? ' selected' : ''}`,
    style: `top: ${place * ROW_PX}px`,
    'data-cid': cid,
    'data-ali-id': id,
    'data-name': name,
    'data-lastmsg-id': last?.id,
    'data-modify-time': time,
    'data-unread-count': unread,
  });
  const marks =
    card &&
    `<i class="country-flag icbu-icon-flag-medium icbu-icon-flag-${card.flag}"></i><img class="level-tag-icon" src="/img/l2.png">`;
  const tagItems = tags.map(
    ({text, color}) => `<span class="tag-item" style="background-color:${color}">${escapeHtml(text)}</span>`,
  );
  row.innerHTML = `<b>${escapeHtml(name ?? '')}</b>${marks ?? ''}<div class="tag-list">${tagItems.join('')}</div>
    <div class="latest-msg">${unread ? '' : '<span class="read-status">[已读]</span>'} ${lastLine(last)}</div>
    <span class="contact-time">${timeText(time)}</span>`;
  row.onclick = () => openConversation(conversation);
}

/** Only the rows in and near the view exist, and their elements go on to show other buyers. */
export function conversationList(): HTMLElement {
  const container = element('<div class="im-conversation-list-container"></div>');
  const frame = element<HTMLIFrameElement>('<iframe id="talk-tm-iframe" title="会话"></iframe>');
  const list = element('<div id="im-list"></div>');
  const sizer = element('<div></div>');
  const filterBar = element('<div class="filter-bar">全部会话</div>');
  const scroller = element(`<div style="height: ${VIEW_PX}px"></div>`);
  const rows = element('<div style="position: relative"></div>');
  list.append(sizer);
  sizer.append(filterBar, scroller);
  scroller.append(rows);

  let fetched = ROWS_A_FETCH;
  let isFetching = false;

  function drawRows() {
    const held = state.conversations.slice(0, fetched);
    rows.style.height = `${held.length * ROW_PX}px`;
    const first = Math.max(0, Math.floor(scroller.scrollTop / ROW_PX) - SPARE_ROWS);
    const drawn = held.slice(first, Math.ceil((scroller.scrollTop + VIEW_PX) / ROW_PX) + SPARE_ROWS);
    const elements = drawn.map((conversation, at) => {
      const row = (rows.children[at] as HTMLElement | undefined) ?? element('<div></div>');
      drawRow(row, conversation, first + at);
      return row;
    });
    setChildren(rows, ...elements);
  }

  scroller.addEventListener('scroll', () => {
    setTimeout(drawRows, REDRAW_MS);
    if (isFetching || scroller.scrollHeight - scroller.scrollTop - VIEW_PX > FETCH_WITHIN_PX) return;
    isFetching = true;
    setTimeout(() => {
      isFetching = false;
      fetched += ROWS_A_FETCH;
      drawRows();
    }, delayOf('fetch'));
  });

  // The times change their words without any news.
  setInterval(drawRows, MINUTE_MS / 6);

  setTimeout(() => {
    keepDrawn(() => {
      const {variant} = options();
      sizer.id = variant === 'sizer' ? 'dnd-auto-sizer' : 'main-auto-sizer';
      scroller.style.overflowY = shows('scroller') ? 'auto' : 'hidden';
      setChildren(container, shows('list') && (variant === 'frame' ? frame : list));
      const inner = frame.contentDocument;
      if (inner && !inner.contains(list))
        inner.body.append(document.querySelector('style')!.cloneNode(true), list);
      drawRows();
    });
  }, delayOf('list'));
  return container;
}

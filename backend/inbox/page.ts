import {BUYERS, conversationId, OWNER_ALI_ID} from '../demo/inquirers.ts';
import {HOUR, MINUTE} from '../time.ts';

const TEXT_MESSAGE = 1;
const MINUTES_BETWEEN = 6;

/** The conversations as the page's script draws them. */
function conversations() {
  return BUYERS.map((buyer, at) => {
    const last = Date.now() - buyer.hoursAgo * HOUR;
    return {
      cid: conversationId(at),
      aliId: `buyer${at + 1}`,
      name: buyer.name,
      company: buyer.company,
      country: buyer.country,
      email: buyer.email,
      unread: at < 2 ? 1 : 0,
      messages: buyer.lines.map(([type, content, translation], line) => ({
        id: `${conversationId(at)}-${line + 1}`,
        isBuyer: type === 'BUYER',
        content,
        translation,
        time: last - (buyer.lines.length - line) * MINUTES_BETWEEN * MINUTE,
      })),
    };
  });
}

// Runs in the page. The app's own scripts read the class names and data attributes that it sets.
const SCRIPT = `
const element = (tag, className, ...content) => {
  const made = document.createElement(tag);
  if (className) made.className = className;
  made.append(...content);
  return made;
};
const clock = time => new Date(time).toLocaleTimeString('zh-CN', {hour: '2-digit', minute: '2-digit'});
const list = document.getElementById('im-list');
const messages = document.querySelector('.message-container');
const card = document.querySelector('.customer-info-card');
const editor = document.querySelector('.send-textarea');
let open = chats[0];

function drawList() {
  list.replaceChildren(...chats.map(chat => {
    const last = chat.messages.at(-1);
    const row = element('div', 'contact-item-container' + (chat === open ? ' selected' : ''),
      element('b', '', chat.name), element('span', 'contact-time', clock(last.time)),
      element('div', 'latest-msg', last.content));
    Object.assign(row.dataset, {cid: chat.cid, aliId: chat.aliId, name: chat.name,
      lastmsgId: last.id, unreadCount: chat.unread, modifyTime: last.time});
    row.onclick = () => { open = chat; chat.unread = 0; draw(); };
    return row;
  }));
}

function drawMessages() {
  messages.replaceChildren(...open.messages.map(message => {
    const node = element('div', 'message-item-wrapper ' + (message.isBuyer ? 'item-left' : 'item-right'),
      element('div', 'item-base-info', element('span', 'name', message.isBuyer ? open.name : '我'),
        element('span', '', ' ' + clock(message.time))),
      element('div', 'session-rich-content text', message.content));
    if (message.translation) node.append(element('div', 'session-translate',
      element('div', 'translate-result', element('div', 'target-content', message.translation))));
    node.dataset.clkinfo = JSON.stringify({messageId: message.id, sendTime: message.time, messageType: ${TEXT_MESSAGE}});
    return node;
  }));
  messages.scrollTop = messages.scrollHeight;
}

function drawCard() {
  const fields = [['公司名称', open.company], ['邮箱', open.email]];
  card.replaceChildren(element('div', 'country-flag-label', open.country), ...fields.map(([label, value]) =>
    element('div', 'base-information-form-item', element('span', 'label', label), element('span', 'content', value))));
}

const draw = () => { drawList(); drawMessages(); drawCard(); };

document.querySelector('.send-tool-button').onclick = () => {
  const content = editor.value.trim();
  if (!content) return;
  editor.value = '';
  open.messages.push({id: open.cid + '-' + (open.messages.length + 1), isBuyer: false, content, time: Date.now()});
  draw();
};
draw();
`;

const STYLE = `
body {margin: 0; display: grid; grid-template-columns: 260px 1fr 220px; height: 100vh; font: 14px/1.5 system-ui; color: #1b2530}
#main-auto-sizer > div {height: 100vh; overflow: auto; border-right: 1px solid #e3e8ec}
.contact-item-container {padding: 10px 14px; cursor: pointer}
.contact-item-container.selected {background: #eef5fb}
.contact-time {float: right; color: #8795a1}
.latest-msg {overflow: hidden; white-space: nowrap; text-overflow: ellipsis; color: #5b6b78}
main {display: flex; flex-direction: column; min-height: 0}
.common-load-more {flex: 1; overflow: auto; padding: 16px}
.message-item-wrapper {max-width: 75%; margin: 0 0 12px}
.item-right {margin-left: auto; text-align: right}
.item-base-info, .session-translate {color: #8795a1; font-size: 12px}
footer {display: flex; gap: 8px; padding: 12px; border-top: 1px solid #e3e8ec}
.send-textarea {flex: 1; height: 48px; font: inherit}
.customer-info-card {padding: 16px; border-left: 1px solid #e3e8ec}
.label {display: block; margin-top: 10px; color: #8795a1}
`;

/** A page that stands in for the seller's inbox, for a frame on the app's own origin. */
export function inboxPage(): string {
  const data = JSON.stringify(conversations()).replace(/</g, '\\u003c');
  return `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<title>卖家收件箱</title>
<style>${STYLE}</style>
<div id="main-auto-sizer"><div><div id="im-list"></div></div></div>
<main>
  <div class="message-container common-load-more"></div>
  <footer>
    <textarea class="send-textarea" aria-label="输入消息"></textarea>
    <button class="send-tool-button">发送</button>
  </footer>
</main>
<aside class="customer-info-card"></aside>
<script>var aliId = ${JSON.stringify(OWNER_ALI_ID)}; const chats = ${data}; ${SCRIPT}</script>
</html>`;
}

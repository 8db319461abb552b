import {picture, text} from '../contents.ts';
import type {Sent, StandConversation, StandMessage} from '../types.ts';
import {addMessage, openOne, rebuildMessage, refreshMessage} from './conversation.ts';
import {element} from './element.ts';
import {drawList} from './list.ts';
import {temporaryIds, uploads} from './message.ts';
import {chooses, later, lengthOf, options, state} from './store.ts';

export const editor = element({class: 'send-textarea'}, '', 'textarea') as HTMLTextAreaElement;
export const sendButton = element({class: 'send-tool-button'}, '发送', 'button');

function notice(words: string) {
  const line = element({class: 'send-notice'}, words);
  document.body.append(line);
  setTimeout(() => line.remove(), 3000);
}

let made = 0;

export const newId = () => `p${Date.now()}-${++made}`;

const ownMessage = (content: Pick<StandMessage, 'type' | 'html'>): StandMessage => ({
  id: newId(),
  side: 'right',
  name: state.seller.name,
  time: Date.now(),
  ...content,
});

const log = (entry: Sent) => (state.log = [...(state.log ?? []), entry]);

/** Until the server has taken the message, it may have another id. */
function post(conversation: StandConversation, message: StandMessage, entry: Sent, whenShown?: () => void) {
  const wait = lengthOf('post');
  const isLate = options().postsLate;
  const act = () => {
    log(entry);
    addMessage(conversation, message, {wait: isLate ? 0 : wait, whenShown});
  };
  if (isLate) setTimeout(act, wait);
  else act();

  const untilTaken = lengthOf('temporaryId');
  if (untilTaken === 0) return;
  temporaryIds.set(message, `local-${message.id}`);
  setTimeout(() => {
    temporaryIds.delete(message);
    rebuildMessage(message);
    drawList();
  }, untilTaken);
}

function sendText() {
  const conversation = openOne();
  const words = editor.value;
  if (!conversation || !words.trim()) return;
  const clear = () => {
    if (editor.value === words) editor.value = '';
  };
  const {refuses} = options();
  if (refuses && words.includes(refuses)) {
    later('post', () => {
      clear();
      notice('消息包含违禁内容，未发送');
    });
    return;
  }
  const clearsAtOnce = chooses('clearsAtOnce');
  if (clearsAtOnce) clear();
  const entry = {cid: conversation.cid ?? '', text: words};
  post(conversation, ownMessage(text(words)), entry, clearsAtOnce ? undefined : clear);
}

function sendPicture(conversation: StandConversation, file: File) {
  const {refusesBytes = Infinity} = options();
  if (file.size > refusesBytes) {
    later('post', () => notice('图片过大，未发送'));
    return;
  }
  const entry = {cid: conversation.cid ?? '', name: file.name, type: file.type, bytes: file.size};
  // The page has no store for pictures. All that counts of the lasting address is that it lasts.
  const lasting = `${location.origin}/img/l2.png?${encodeURIComponent(file.name)}`;
  const message = ownMessage(picture(lasting));
  uploads.set(message, URL.createObjectURL(file));
  post(conversation, message, entry, () =>
    later('upload', () => {
      uploads.delete(message);
      refreshMessage(message);
    }),
  );
}

function askForPicture(file: File) {
  const conversation = openOne();
  if (!conversation) return;
  const dialog = element({class: 'im-next-dialog'}, '<p>发送图片</p>');
  const button = (kind: string, label: string, act = () => {}) => {
    const made = element({class: `im-next-btn im-next-btn-${kind} im-next-dialog-btn`}, label, 'button');
    made.addEventListener('click', () => {
      dialog.remove();
      act();
    });
    return made;
  };
  dialog.append(
    button('normal', '取消'),
    button('primary', '发送', () => sendPicture(conversation, file)),
  );
  document.body.append(dialog);
}

export function startSending() {
  sendButton.addEventListener('click', sendText);
  document.addEventListener(
    'paste',
    event => {
      const file = event.clipboardData?.files[0];
      if (file) setTimeout(() => askForPicture(file), 200);
    },
    true,
  );
}

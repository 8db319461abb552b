import {picture, text} from '../contents.ts';
import {element, setChildren} from './dom.ts';
import {conversationIn} from './opening.ts';
import {addMessage, changed, keepDrawn, shows, state} from './state.ts';

const DIALOG_AFTER_MS = 200;
const UPLOAD_MS = 1000;
const KEPT_WIDTH_PX = 720;

/** Small enough for `sessionStorage`. Bytes that are no picture get one all the same. */
async function lastingAddress(file: File): Promise<string> {
  const bitmap = await createImageBitmap(file, {resizeWidth: KEPT_WIDTH_PX}).catch(() => undefined);
  if (!bitmap) return `${location.origin}/img/l2.png`;
  const canvas = Object.assign(document.createElement('canvas'), {
    width: bitmap.width,
    height: bitmap.height,
  });
  canvas.getContext('2d')!.drawImage(bitmap, 0, 0);
  return canvas.toDataURL('image/webp', 0.7);
}

// Both kinds go to the conversation whose messages show, which may not yet be the selected one.
function sendText(words: string): void {
  const to = conversationIn('chat');
  if (!to?.cid || !words.trim()) return;
  state.log.push({cid: to.cid, text: words});
  addMessage(to, 'right', text(words));
}

function sendPicture(file: File): void {
  const to = conversationIn('chat');
  if (!to?.cid) return;
  state.log.push({cid: to.cid, name: file.name, type: file.type, bytes: file.size});
  const message = addMessage(to, 'right', picture(URL.createObjectURL(file)));
  setTimeout(async () => {
    message.html = picture(await lastingAddress(file)).html;
    changed();
  }, UPLOAD_MS);
}

function askToSend(file: File): void {
  const dialog = element(`<div class="im-next-dialog">发送这张图片？
    <button class="im-next-btn im-next-btn-normal im-next-dialog-btn">取消</button>
    <button class="im-next-btn im-next-btn-primary im-next-dialog-btn">发送</button></div>`);
  dialog.lastElementChild!.addEventListener('click', () => sendPicture(file));
  for (const button of dialog.querySelectorAll('button'))
    button.addEventListener('click', () => dialog.remove());
  document.body.append(dialog);
}

export function editor(): HTMLElement {
  const bar = element('<footer></footer>');
  const field = element<HTMLTextAreaElement>('<textarea class="send-textarea" aria-label="消息"></textarea>');
  const button = element('<button class="send-tool-button">发送</button>');

  let writtenTo: string | undefined;
  keepDrawn(() => {
    setChildren(bar, shows('editor') && field, shows('send') && button);
    const selected = conversationIn('list')?.cid;
    if (selected !== writtenTo) field.value = '';
    writtenTo = selected;
  });

  button.onclick = () => {
    sendText(field.value);
    field.value = '';
  };
  field.addEventListener('paste', ({clipboardData}) => {
    const file = clipboardData?.files[0];
    if (file && shows('dialog')) setTimeout(() => askToSend(file), DIALOG_AFTER_MS);
  });
  return bar;
}

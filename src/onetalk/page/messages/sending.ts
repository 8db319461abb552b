import type {SendReceipt} from '../../protocol';
import {find, findAll, wait} from '../ground/dom';
import {logOf, reasonOf} from '../ground/log';
import {memory} from '../ground/memory';
import {currentOpening, isChatBehind} from '../opening';
import {EDITOR} from '../selectors';

const LOOKS_FOR_DIALOG = 15;

/** Reaches the host as its code and message. */
class Refusal extends Error {
  code: number;

  constructor(message: string) {
    super(message);
    this.code = 400;
  }
}

/**
 * Runs the steps of a reply. They call `checkBuyer` before they write and before they send: it fails while
 * the page still shows the buyer before, and once it has gone on to another.
 */
async function reply(
  steps: (checkBuyer: () => void) => Promise<string>,
  explain: (failure: unknown) => string,
): Promise<SendReceipt> {
  memory.turn++;
  memory.repliesUnderWay++;
  try {
    const opening = currentOpening();
    const message = await steps(() => {
      if (currentOpening() !== opening || (opening && isChatBehind(opening))) {
        throw new Error('The page shows another conversation');
      }
    });
    return {success: true, message};
  } catch (failure) {
    throw failure instanceof Refusal ? failure : new Refusal(explain(failure));
  } finally {
    memory.repliesUnderWay--;
  }
}

export async function sendMessage(params?: string | {message?: unknown}): Promise<SendReceipt | undefined> {
  const text = typeof params === 'string' ? params : params?.message;
  if (!text || typeof text !== 'string') return undefined;

  return reply(
    async checkBuyer => {
      const editor = find<HTMLTextAreaElement>(EDITOR.field);
      const button = find(EDITOR.send);
      if (!editor || !button) {
        logOf('sendMessage').error('not found:', editor ? EDITOR.send : EDITOR.field);
        throw new Refusal('发送失败');
      }
      editor.value = '';
      await wait(100);
      checkBuyer();
      // The value alone, without an input event: the page reads it at the click.
      editor.value = text;
      await wait(200);
      try {
        checkBuyer();
      } catch (failure) {
        editor.value = '';
        throw failure;
      }
      button.click();
      await wait(300);
      return 'Message sent successfully';
    },
    failure => `发送失败：${reasonOf(failure, '未知错误')}`,
  );
}

function decode(text: string): Uint8Array<ArrayBuffer> {
  try {
    const binary = atob(text.startsWith('data:') ? text.slice(text.indexOf(',') + 1) : text);
    const bytes = new Uint8Array(binary.length);
    for (let at = 0; at < binary.length; at++) bytes[at] = binary.charCodeAt(at);
    return bytes;
  } catch {
    throw new Refusal('Failed to convert image data');
  }
}

function asFile(image: unknown): File {
  if (image instanceof File) return image;
  if (image instanceof Blob) return new File([image], 'image.png', {type: image.type || 'image/png'});
  if (typeof image === 'string') return new File([decode(image)], 'image.png', {type: 'image/png'});
  throw new Refusal('Unsupported image file type');
}

const pictureLog = logOf('uploadImageFromComputer');

function paste(file: File, editor: Element): void {
  try {
    const clipboardData = new DataTransfer();
    clipboardData.items.add(file);
    editor.dispatchEvent(new ClipboardEvent('paste', {clipboardData, bubbles: true, cancelable: true}));
  } catch (failure) {
    pictureLog.warn('paste failed:', reasonOf(failure));
  }
}

/** `leftOver` are those of earlier dialogs: each still holds a picture that was meant for somebody else. */
async function dialogButton(leftOver: Element[]): Promise<HTMLElement> {
  for (let look = 0; look < LOOKS_FOR_DIALOG; look++) {
    if (look > 0) await wait(100);
    const button = findAll(EDITOR.sendPicture).find(found => !leftOver.includes(found));
    if (button) return button;
  }
  pictureLog.warn('not found:', EDITOR.sendPicture);
  throw new Refusal('Send button not found in dialog');
}

export function uploadImageFromComputer(params?: {imageFile?: unknown}): Promise<SendReceipt> {
  return reply(
    async checkBuyer => {
      if (!params?.imageFile) throw new Refusal('Image file not provided');
      const editor = find(EDITOR.field);
      if (!editor) throw new Refusal('Textarea not found');
      const file = asFile(params.imageFile);
      editor.focus({preventScroll: true});
      await wait(100);
      checkBuyer();
      const leftOver = findAll(EDITOR.sendPicture).filter(button => button.getClientRects().length > 0);
      paste(file, editor);
      await wait(500);
      const button = await dialogButton(leftOver);
      checkBuyer();
      try {
        button.click();
      } catch {
        throw new Refusal('Failed to click Send button');
      }
      await wait(300);
      return 'Image pasted and sent successfully';
    },
    failure => `Failed to paste image: ${reasonOf(failure, 'Unknown error')}`,
  );
}

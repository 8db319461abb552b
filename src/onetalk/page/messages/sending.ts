import type {ReplyTerms, SendReceipt} from '../../protocol';
import type {GoOn} from '../ground/dispatcher';
import {find, findAll, wait} from '../ground/dom';
import {logOf, reasonOf} from '../ground/log';
import {memory} from '../ground/memory';
import {currentOpening, isChatBehind, isUnmarked} from '../opening';
import {EDITOR} from '../selectors';

const LOOK_EVERY_MS = 100;
/** A dialog that came after its reply was given up would stand before the next one. */
const LOOKS_FOR_DIALOG = 100;
const TRIES_TO_WRITE = 10;
/** The page can draw the open conversation anew at any time. */
const LONGEST_REDRAW_MS = 3000;
/** A page that refuses a text may leave it where it is. One that has taken it may do so until it shows it. */
const LONGEST_IN_EDITOR_MS = 30_000;

/** The host opens the conversation again. */
const ELSEWHERE = {code: 'SESSION_LEFT', message: 'The page shows another conversation'};

/** Reaches the host as its code and message: the reply has not gone out. */
class Refusal extends Error {
  code: number;

  constructor(message: string) {
    super(message);
    this.code = 400;
  }
}

const editorField = () => find<HTMLTextAreaElement>(EDITOR.field);

/**
 * Has `send` press the page's button. It waits for `untilOpen` before it writes and before it sends, which fails while
 * the page still shows the buyer before, and once it has gone on to another.
 */
async function reply(
  terms: ReplyTerms,
  send: (untilOpen: () => Promise<void>) => Promise<string>,
  explain: (failure: unknown) => string,
): Promise<SendReceipt> {
  memory.turn++;
  try {
    const opening = currentOpening();
    const untilOpen = async () => {
      for (
        let waited = 0;
        currentOpening() === opening && waited < LONGEST_REDRAW_MS;
        waited += LOOK_EVERY_MS
      ) {
        if (!opening || (!isChatBehind(opening) && !isUnmarked(opening))) return;
        await wait(LOOK_EVERY_MS);
      }
      throw ELSEWHERE;
    };
    if ((terms.ali_inquirer_id ?? opening?.cid) !== opening?.cid) throw ELSEWHERE;
    await untilOpen();
    return {success: true, message: await send(untilOpen)};
  } catch (failure) {
    throw failure instanceof Refusal || failure === ELSEWHERE ? failure : new Refusal(explain(failure));
  }
}

export async function sendMessage(
  params?: string | (ReplyTerms & {message?: unknown}),
  goOn?: GoOn,
): Promise<SendReceipt | undefined> {
  const terms = typeof params === 'string' ? {message: params} : (params ?? {});
  if (!terms.message || typeof terms.message !== 'string') return undefined;
  // The editor knows no other line break, and what it holds is compared with the text.
  const text = terms.message.replace(/\r\n?/g, '\n');

  async function send(untilOpen: () => Promise<void>) {
    const editor = editorField();
    const button = find(EDITOR.send);
    if (!editor || !button) {
      logOf('sendMessage').error('not found:', editor ? EDITOR.send : EDITOR.field);
      throw new Refusal('发送失败');
    }
    // The value alone, without an input event: the page reads it at the click. A page that redraws the chat empties it.
    for (let tries = 0; tries === 0 || editor.value !== text; tries++) {
      if (tries === TRIES_TO_WRITE) throw new Refusal('发送失败');
      editor.value = '';
      await wait(100);
      await untilOpen();
      editor.value = text;
      goOn?.();
      await wait(200);
      await untilOpen();
    }
    const opening = currentOpening();
    button.click();
    // Once another conversation is open, the editor tells nothing about this text.
    for (
      let waited = 0;
      editorField()?.value === text && currentOpening() === opening;
      waited += LOOK_EVERY_MS
    ) {
      if (waited === LONGEST_IN_EDITOR_MS) throw new Refusal('发送失败');
      await wait(LOOK_EVERY_MS);
    }
    return 'Message sent successfully';
  }

  try {
    return await reply(terms, send, failure => `发送失败：${reasonOf(failure, '未知错误')}`);
  } finally {
    // What has failed must not go out with the next reply.
    const editor = editorField();
    if (editor?.value === text) editor.value = '';
  }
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

export function uploadImageFromComputer(
  params?: ReplyTerms & {imageFile?: unknown},
  goOn?: GoOn,
): Promise<SendReceipt> {
  async function send(untilOpen: () => Promise<void>) {
    if (!params?.imageFile) throw new Refusal('Image file not provided');
    const editor = editorField();
    if (!editor) throw new Refusal('Textarea not found');
    const file = asFile(params.imageFile);
    editor.focus({preventScroll: true});
    await wait(100);
    await untilOpen();
    const leftOver = findAll(EDITOR.sendPicture).filter(button => button.getClientRects().length > 0);
    paste(file, editor);
    await wait(500);
    const button = await dialogButton(leftOver);
    // Not before: a dialog that is still to come would open over the next reply, and pass for its own.
    goOn?.();
    await wait(200);
    await untilOpen();
    try {
      button.click();
    } catch {
      throw new Refusal('Failed to click Send button');
    }
    return 'Image pasted and sent successfully';
  }
  return reply(params ?? {}, send, failure => `Failed to paste image: ${reasonOf(failure, 'Unknown error')}`);
}

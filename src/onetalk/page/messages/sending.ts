import type {ReplyTerms, SendReceipt} from '../../protocol';
import {find, findAll, wait} from '../ground/dom';
import {logOf, reasonOf} from '../ground/log';
import {memory} from '../ground/memory';
import {currentOpening, isChatBehind, isUnmarked} from '../opening';
import {CHAT, EDITOR, MESSAGE, MSG_TYPE_IMAGE, MSG_TYPE_NORMAL} from '../selectors';
import {messageIdOf, messageTypeOf} from './readMessage';

const LOOKS_FOR_DIALOG = 15;
/** The page empties its editor when it has taken the text. */
const LOOKS_UNTIL_TAKEN = 50;

/** Reaches the host as its code and message. */
class Refusal extends Error {
  code: number;

  constructor(message: string) {
    super(message);
    this.code = 400;
  }
}

const isText = (words: string) => {
  // The page may set blanks and line breaks its own way.
  const compact = (text: string) => text.replace(/\s+/g, '');
  return (node: Element) =>
    messageTypeOf(node) === MSG_TYPE_NORMAL &&
    compact(find(MESSAGE.text, node)?.textContent ?? '') === compact(words);
};
const isPicture = (node: Element) => messageTypeOf(node) === MSG_TYPE_IMAGE;

/** Whether an earlier try has succeeded although the host never heard of it. Older messages may have come on top since. */
function hasGoneOut(isAlike: (node: Element) => boolean, {earlierIds}: ReplyTerms): boolean {
  if (earlierIds === undefined) return false;
  const nodes = findAll(CHAT.message);
  const isNew = nodes.map(node => !earlierIds.includes(messageIdOf(node)));
  return nodes
    .slice(isNew.lastIndexOf(false) + 1)
    .some(node => node.matches(MESSAGE.fromSeller) && isAlike(node));
}

/**
 * Runs the steps of a reply. They call `checkBuyer` before they write and before they send: it fails while
 * the page still shows the buyer before, and once it has gone on to another.
 */
async function reply(
  terms: ReplyTerms,
  isAlike: (node: Element) => boolean,
  steps: (checkBuyer: () => void) => Promise<string>,
  explain: (failure: unknown) => string,
): Promise<SendReceipt> {
  memory.turn++;
  memory.repliesUnderWay++;
  try {
    const opening = currentOpening();
    const isMeant = terms.ali_inquirer_id === undefined || terms.ali_inquirer_id === opening?.cid;
    const checkBuyer = () => {
      const isThere = !opening || (!isChatBehind(opening) && !isUnmarked(opening));
      if (!isMeant || !isThere || currentOpening() !== opening) {
        throw new Error('The page shows another conversation');
      }
    };
    if (isMeant && hasGoneOut(isAlike, terms)) {
      checkBuyer();
      return {success: true, message: 'The message had gone out before'};
    }
    return {success: true, message: await steps(checkBuyer)};
  } catch (failure) {
    throw failure instanceof Refusal ? failure : new Refusal(explain(failure));
  } finally {
    memory.repliesUnderWay--;
  }
}

export async function sendMessage(
  params?: string | (ReplyTerms & {message?: unknown}),
): Promise<SendReceipt | undefined> {
  const terms = typeof params === 'string' ? {message: params} : (params ?? {});
  const text = terms.message;
  if (!text || typeof text !== 'string') return undefined;

  return reply(
    terms,
    isText(text),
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
      for (let look = 0; editor.value === text; look++) {
        if (look === LOOKS_UNTIL_TAKEN) {
          editor.value = '';
          throw new Refusal('发送失败');
        }
        await wait(100);
      }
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

export function uploadImageFromComputer(params?: ReplyTerms & {imageFile?: unknown}): Promise<SendReceipt> {
  return reply(
    params ?? {},
    isPicture,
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

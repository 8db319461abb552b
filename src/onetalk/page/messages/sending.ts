import type {ReplyTerms, SendReceipt} from '../../protocol';
import type {GoOn} from '../ground/dispatcher';
import {find, findAll, wait} from '../ground/dom';
import {logOf, reasonOf} from '../ground/log';
import {memory} from '../ground/memory';
import {currentOpening, isChatBehind, isUnmarked} from '../opening';
import {CHAT, EDITOR, MESSAGE, MSG_TYPE_IMAGE, MSG_TYPE_NORMAL} from '../selectors';
import {isUploading, messageIdOf, messageTypeOf} from './readMessage';

const LOOK_EVERY_MS = 100;
const LOOKS_FOR_DIALOG = 15;
const TRIES_TO_WRITE = 10;
/** A page that refuses a message need not say so, and a slow one shows it so late. */
const LONGEST_SENDING_MS = 15_000;
const LONGEST_UPLOAD_MS = 50_000;
/** The page can draw the open conversation anew at any time. */
const LONGEST_REDRAW_MS = 3000;

const ELSEWHERE = 'The page shows another conversation';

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

/** The reply as it stands in the conversation, behind what stood there before. Older messages may have come on top since. */
function findReply(isAlike: (node: Element) => boolean, earlierIds: string[]): Element | undefined {
  const nodes = findAll(CHAT.message);
  const isNew = nodes.map(node => !earlierIds.includes(messageIdOf(node)));
  return nodes
    .slice(isNew.lastIndexOf(false) + 1)
    .find(node => node.matches(MESSAGE.fromSeller) && isAlike(node));
}

interface Steps {
  isAlike: (node: Element) => boolean;
  /** They wait for `untilOpen` before they write and before they send. */
  send: (untilOpen: () => Promise<void>) => Promise<string>;
  explain: (failure: unknown) => string;
  goOn?: GoOn;
}

/**
 * Sends a reply, and waits until it stands in the conversation: a page that empties its editor may still have refused
 * it. An earlier try that stands there counts. Fails while the page still shows the buyer before, and once it has gone
 * on to another.
 */
async function reply(terms: ReplyTerms, {isAlike, send, explain, goOn}: Steps): Promise<SendReceipt> {
  memory.turn++;
  memory.repliesUnderWay++;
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
      throw new Error(ELSEWHERE);
    };
    if ((terms.ali_inquirer_id ?? opening?.cid) !== opening?.cid) throw new Error(ELSEWHERE);
    await untilOpen();
    const earlierIds = terms.earlierIds ?? findAll(CHAT.message).map(messageIdOf);
    const findSent = () => findReply(isAlike, earlierIds);
    memory.hasReplyArrived = () => {
      const sent = findSent();
      return sent !== undefined && !isUploading(sent);
    };
    if (findSent()) return {success: true, message: 'The message had gone out before'};
    const message = await send(untilOpen);
    let isTaken = false;
    for (
      let waited = 0;
      waited < (isTaken ? LONGEST_UPLOAD_MS : LONGEST_SENDING_MS);
      waited += LOOK_EVERY_MS
    ) {
      const node = findSent();
      // A picture that is being uploaded needs the editor no longer, and the page goes on with it by itself.
      if (node ? !isUploading(node) : isTaken && currentOpening() !== opening)
        return {success: true, message};
      if (node && !isTaken) goOn?.();
      isTaken ||= node !== undefined;
      await wait(LOOK_EVERY_MS);
    }
    throw new Refusal('发送失败');
  } catch (failure) {
    // What has failed must not go out with the next reply.
    const editor = find<HTMLTextAreaElement>(EDITOR.field);
    if (editor) editor.value = '';
    throw failure instanceof Refusal ? failure : new Refusal(explain(failure));
  } finally {
    memory.repliesUnderWay--;
    memory.hasReplyArrived = undefined;
    // The host hears of the conversation anew, with the reply in it.
    memory.toldConversation = undefined;
  }
}

export async function sendMessage(
  params?: string | (ReplyTerms & {message?: unknown}),
): Promise<SendReceipt | undefined> {
  const terms = typeof params === 'string' ? {message: params} : (params ?? {});
  if (!terms.message || typeof terms.message !== 'string') return undefined;
  // The editor knows no other line break, and what it holds is compared with the text.
  const text = terms.message.replace(/\r\n?/g, '\n');

  return reply(terms, {
    isAlike: isText(text),
    async send(untilOpen) {
      const editor = find<HTMLTextAreaElement>(EDITOR.field);
      const button = find(EDITOR.send);
      if (!editor || !button) {
        logOf('sendMessage').error('not found:', editor ? EDITOR.send : EDITOR.field);
        throw new Refusal('发送失败');
      }
      // The value alone, without an input event: the page reads it at the click. A page that redraws the chat empties it.
      for (let tries = 0; editor.value !== text; tries++) {
        if (tries === TRIES_TO_WRITE) throw new Refusal('发送失败');
        editor.value = '';
        await wait(100);
        await untilOpen();
        editor.value = text;
        await wait(200);
        await untilOpen();
      }
      button.click();
      return 'Message sent successfully';
    },
    explain: failure => `发送失败：${reasonOf(failure, '未知错误')}`,
  });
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
  return reply(params ?? {}, {
    isAlike: isPicture,
    async send(untilOpen) {
      if (!params?.imageFile) throw new Refusal('Image file not provided');
      const editor = find(EDITOR.field);
      if (!editor) throw new Refusal('Textarea not found');
      const file = asFile(params.imageFile);
      editor.focus({preventScroll: true});
      await wait(100);
      await untilOpen();
      const leftOver = findAll(EDITOR.sendPicture).filter(button => button.getClientRects().length > 0);
      paste(file, editor);
      await wait(500);
      const button = await dialogButton(leftOver);
      await untilOpen();
      try {
        button.click();
      } catch {
        throw new Refusal('Failed to click Send button');
      }
      return 'Image pasted and sent successfully';
    },
    explain: failure => `Failed to paste image: ${reasonOf(failure, 'Unknown error')}`,
    goOn,
  });
}

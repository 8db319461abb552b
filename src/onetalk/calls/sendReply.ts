import {pause} from '@/core/pause';
import {readSessionDetail} from '../pageRecords';
import type {SessionDetail} from '../protocol';
import {isLeft, isRefused, NOT_CERTAIN, OneTalkError} from './OneTalkError';
import {startCall, type Call, type PageLine, type StartedCall} from './startCall';

const LOOK_EVERY_MS = 200;
/** What was written last may come a moment behind the rest, and would pass for the reply. */
const LOOKS_FOR_THE_REST = 30;
/** The page may show the reply later, too. */
const LOOKS_FOR_REPLY = 75;
/** A picture stands there long before it can be read: while it is being uploaded. */
const LOOKS_FOR_UPLOAD = 300;
/** So long the page stays with the conversation, since most replies show by then. Others have yet to be answered. */
const STAYS_MS = 3000;

/** Makes a call a reply that goes out once. */
export interface ReplyWatch {
  /**
   * Called right before the page sends it, with the ids of what the conversation shows, and without anything where the
   * page has not sent it after all.
   */
  onSending(ids?: string[]): void;
  /** Whether it is among what the conversation shows now. Without that, the page has another one open. */
  isThere(detail?: SessionDetail): boolean;
}

/** Its answer comes when the reply stands in its conversation, and fails as `NOT_CERTAIN` where that may yet happen. */
export async function sendReply(
  call: Call,
  opened: SessionDetail,
  {onSending, isThere}: ReplyWatch,
  line: PageLine,
): Promise<StartedCall> {
  async function look() {
    const conversation = {ali_inquirer_id: opened.cid};
    const {answer} = await startCall({method: 'readOpenSession', params: conversation}, line);
    const detail = readSessionDetail(await answer);
    return detail?.cid === opened.cid ? detail : undefined;
  }

  let shown = opened;
  for (let looks = 0; shown.isComing && looks < LOOKS_FOR_THE_REST; looks++) {
    await pause(LOOK_EVERY_MS);
    shown = (await look()) ?? shown;
  }
  // An earlier try has come through meanwhile.
  if (isThere(shown)) return {answer: Promise.resolve()};
  const {answer, isGoingOn} = await startCall(call, line);
  if (!isGoingOn) return {answer};

  const known = (shown.shown ?? []).flatMap(({messageId}) => messageId || []);
  /** Something new stands on the seller's side that cannot be read. */
  const hasUnread = ({messages, shown: now = []}: SessionDetail) => {
    const others = new Set([...known, ...messages.map(({messageId}) => messageId)]);
    return now.some(({messageId, role}) => role === 'SELLER' && !others.has(messageId));
  };
  async function untilShown() {
    try {
      await answer.catch(async (failure: unknown) => {
        // What stands there was sent, though the page keeps the text in its editor.
        if (!isRefused(failure) || !isThere(await look())) throw failure;
      });
      let most = LOOKS_FOR_REPLY;
      for (let looks = 0; looks < most; looks++) {
        const now = await look();
        if (isThere(now)) return;
        if (now && hasUnread(now)) most = LOOKS_FOR_UPLOAD;
        await pause(LOOK_EVERY_MS);
      }
    } catch (failure) {
      if (isRefused(failure) || isLeft(failure)) {
        onSending();
        throw failure;
      }
    }
    throw new OneTalkError('The page has yet to show the reply', NOT_CERTAIN);
  }

  onSending(known);
  const outcome = untilShown();
  await Promise.race([outcome.catch(() => undefined), pause(STAYS_MS)]);
  return {answer: outcome};
}

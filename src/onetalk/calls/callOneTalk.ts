import {readSessionDetail} from '../pageRecords';
import {noteOpening, takeOpen} from '../sync/unreadNews';
import type {CallOptions} from './deliver';
import {isBeyondList, isPassing, OneTalkError} from './OneTalkError';
import type {PendingCalls} from './pendingCalls';
import {sendReply, type ReplyWatch} from './sendReply';
import {startCall, type PageLine, type StartedCall} from './startCall';
import {waitForList} from './waitForList';

export interface CallTerms {
  /** The conversation that the call is meant for. It is made to no other. */
  cid?: string;
  /** The seller whose conversation that is. Another can sign in inside the page before the app hears of it. */
  ownerAliId?: string;
  /** Asked when the call's turn has come: one that nobody waits for any more is not made, and gives null. */
  isWanted?(): boolean;
  /** Of a call that reads a conversation: the page has that open. Told again when the page was loaded anew. */
  onOpen?(): void;
  watch?: ReplyWatch;
}

/** A page that goes away more often than this during one call comes to no rest. */
const PAGES = 20;
const NOTHING: StartedCall = {answer: Promise.resolve(null)};

/**
 * Makes one call of the page and gives its result as it came.
 *
 * The page types into, and reads from, whichever conversation it has open. So calls take turns, and one that
 * is meant for a conversation opens it within its own turn, where nothing can come in between. A page that is
 * loaded anew in the meantime is asked again, unless a reply may have gone out.
 */
export async function callOneTalk(
  method: string,
  params: unknown,
  options: CallOptions | (() => CallOptions),
  calls: PendingCalls,
  terms: CallTerms = {},
): Promise<unknown> {
  const line: PageLine = {options: typeof options === 'function' ? options : () => options, calls};
  const isPull = method === 'scrollLoadHistoryToTop';

  const inTurn = async (start: () => Promise<StartedCall>) => {
    const {answer} = await calls.turns(async () => {
      if (terms.isWanted?.() === false) return NOTHING;
      await waitForList(calls);
      return terms.isWanted?.() === false ? NOTHING : start();
    });
    return answer;
  };
  const {cid} = terms;
  const readsOpen = cid !== undefined && method !== 'loadSessionDetail' && !isReply(method);
  const ask = async () => {
    // What only reads leaves the page to others while the conversation is coming.
    if (readsOpen && !(await inTurn(() => show(cid, line)))) return null;
    if (readsOpen) terms.onOpen?.();
    return inTurn(() => begin(method, params, line, terms));
  };
  // The page ends a pull by itself when another conversation is opened.
  const attempt = isPull ? () => calls.pulls(ask) : ask;

  for (let pages = 1; ;) {
    try {
      return await attempt();
    } catch (failure) {
      if (isBeyondList(failure)) {
        // Other calls have their turns meanwhile.
        await callOneTalk('untilListGrows', undefined, options, calls);
        continue;
      }
      const isUntraced = !terms.watch && isReply(method);
      if (!isPassing(failure) || isUntraced || calls.isOver || pages === PAGES) throw failure;
      const isListMissing = (failure as OneTalkError).code === 'LIST_NOT_READY';
      if (isListMissing && calls.list === 'there') calls.list = 'awaited';
      pages += 1;
    }
  }
}

const isReply = (method: string) => method === 'sendMessage' || method === 'uploadImageFromComputer';

async function begin(
  method: string,
  params: unknown,
  line: PageLine,
  {cid, ownerAliId, watch}: CallTerms,
): Promise<StartedCall> {
  if (cid === undefined) return startCall({method, params}, line);
  if (method === 'loadSessionDetail') return open(cid, line);

  const shown = readSessionDetail(await (await show(cid, line)).answer);
  if (!shown && !isReply(method)) return NOTHING;
  if (!shown || (ownerAliId !== undefined && shown.ownerAliId !== ownerAliId)) {
    throw new OneTalkError('The conversation could not be opened', 'SESSION_NOT_OPEN');
  }
  if (!watch) return startCall({method, params}, line);
  return sendReply({method, params: {...Object(params), ali_inquirer_id: cid}}, shown, watch, line);
}

/** Has the page open a conversation. Its answer is what the page shows of it; null when it is not listed. */
async function open(cid: string, line: PageLine): Promise<StartedCall> {
  const own = ++line.calls.openings;
  const {answer, isGoingOn} = await startCall(
    {method: 'loadSessionDetail', params: {ali_inquirer_id: cid}},
    line,
  );
  // It goes on once the page has clicked, and told all that came in the conversation before.
  if (isGoingOn) noteOpening(cid);
  const checked = answer.then(answered => {
    const detail = readSessionDetail(answered);
    if (detail?.cid !== cid) {
      if (own === line.calls.openings) return null;
      throw new OneTalkError('The page has gone on to another conversation', 'SESSION_LEFT');
    }
    takeOpen(detail);
    return answered;
  });
  checked.catch(() => undefined);
  return {answer: checked};
}

/** The same where the conversation is not open already. */
async function show(cid: string, line: PageLine): Promise<StartedCall> {
  const {answer} = await startCall({method: 'readOpenSession', params: {ali_inquirer_id: cid}}, line);
  return readSessionDetail(await answer)?.cid === cid ? {answer} : open(cid, line);
}

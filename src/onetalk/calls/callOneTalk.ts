import {readSessionDetail} from '../pageRecords';
import type {SessionDetail} from '../protocol';
import type {CallOptions} from './deliver';
import {isPageRefusal, OneTalkError} from './OneTalkError';
import type {PendingCalls} from './pendingCalls';
import {startCall, type PageLine} from './startCall';

export interface CallTerms {
  /** The conversation that the call is meant for. It is made to no other. */
  cid?: string;
  /** The seller whose conversation that is. Another can sign in inside the page before the app hears of it. */
  ownerAliId?: string;
  /** Asked when the call's turn has come: one that nobody waits for any more is not made, and gives null. */
  isWanted?(): boolean;
}

/**
 * Makes one call of the page and gives its result as it came.
 *
 * The page types into, and reads from, whichever conversation it has open. So calls take turns, and one that
 * is meant for a conversation opens it within its own turn, where nothing can come in between.
 */
export function callOneTalk(
  method: string,
  params: unknown,
  options: CallOptions | (() => CallOptions),
  calls: PendingCalls,
  {cid, ownerAliId, isWanted}: CallTerms = {},
): Promise<unknown> {
  const line: PageLine = {options: typeof options === 'function' ? options : () => options, calls};
  const call = {method, params, isForThisDocument: cid !== undefined};

  const inTurn = <Result>(task: () => Promise<Result | null>) =>
    calls.turns(async () => {
      await calls.straggler?.ended;
      return isWanted?.() === false ? null : task();
    });
  const ask = async () => (await startCall(call, line)).answer;

  if (method === 'scrollLoadHistoryToTop') {
    // It takes up to two minutes, and so gives up its turn as soon as the page has it.
    // The page ends it by itself when another conversation is opened.
    const start = async () =>
      cid === undefined || (await ensureOpen(cid, line)) ? startCall(call, line) : null;
    return calls.pulls(async () => (await inTurn(start))?.answer ?? null);
  }

  return inTurn(async () => {
    if (cid === undefined) return ask();
    if (method === 'loadSessionDetail') return open(cid, line);

    const shown = await ensureOpen(cid, line);
    const isOpen = shown && (ownerAliId === undefined || shown.ownerAliId === ownerAliId);
    if (method === 'scrollLoadHistory') {
      if (!isOpen) return null;
      // A step finds its row only while that is drawn, and a reply moves it to the top of the list.
      return (await ask()) ?? ((await open(cid, line)) && ask());
    }
    if (!isOpen) throw new OneTalkError('The conversation could not be opened', 'SESSION_NOT_OPEN');
    return ask();
  });
}

/** Has the page open a conversation, and gives what it shows of it; null when it did not come. */
async function open(cid: string, line: PageLine): Promise<unknown> {
  line.calls.isOpeningInDoubt = true;
  const {answer} = await startCall({method: 'loadSessionDetail', params: {ali_inquirer_id: cid}}, line);
  const detail = await answer;
  if (readSessionDetail(detail)?.cid !== cid) return null;
  line.calls.isOpeningInDoubt = false;
  return detail;
}

/** Gives the conversation once the page has it open; nothing when it did not come. */
async function ensureOpen(cid: string, line: PageLine): Promise<SessionDetail | undefined> {
  // The page marks a row at the click, long before its conversation is there.
  const shown = line.calls.isOpeningInDoubt ? undefined : await askWhichIsOpen(line);
  return shown?.cid === cid ? shown : readSessionDetail(await open(cid, line));
}

async function askWhichIsOpen(line: PageLine): Promise<SessionDetail | undefined> {
  try {
    const {answer} = await startCall({method: 'getCustomerDetailInfo'}, line);
    return readSessionDetail(await answer);
  } catch (failure) {
    if (isPageRefusal(failure)) return undefined;
    throw failure;
  }
}

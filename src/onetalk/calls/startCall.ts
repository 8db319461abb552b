import {pause} from '@/core/pause';
import type {CallMessage} from '../protocol';
import {deliver, type CallOptions} from './deliver';
import {OneTalkError, WEBVIEW_NOT_READY} from './OneTalkError';
import {generateRequestId, takePendingCall, type PendingCalls} from './pendingCalls';

const TIMEOUT_MS = 15_000;
const PULL_TIMEOUT_MS = 120_000;
const STRAGGLER_WAIT_MS = 10_000;
const ATTEMPTS = 10;
const RETRY_DELAY_MS = 2000;

/** The methods that click a row or type into the open conversation. */
const ACTING_METHODS: ReadonlySet<string> = new Set([
  'loadSessionDetail',
  'scrollLoadHistory',
  'sendMessage',
  'uploadImageFromComputer',
]);

export interface PageLine {
  /** Read anew at every attempt. */
  options(): CallOptions;
  calls: PendingCalls;
}

interface Call {
  method: string;
  params?: unknown;
  /** The call counts on what the present document has open, and must not reach a later one. */
  isForThisDocument?: boolean;
}

/** Ends once the page has the call. Its answer follows. */
export async function startCall(call: Call, line: PageLine): Promise<{answer: Promise<unknown>}> {
  const {documents} = line.calls;
  const lastCheck = () => {
    if (call.isForThisDocument && line.calls.documents !== documents) throw new OneTalkError('PAGE_RELOADED');
  };

  for (let attempt = 1; ; attempt += 1) {
    try {
      return await attemptCall(call, line, lastCheck);
    } catch (failure) {
      const isViewMissing = failure instanceof OneTalkError && failure.message === WEBVIEW_NOT_READY;
      if (!isViewMissing || attempt === ATTEMPTS) {
        console.error(`[OneTalk:callOneTalk] Could not deliver ${call.method}:`, failure);
        throw failure;
      }
      console.warn(
        `[OneTalk:callOneTalk] WebView not ready for ${call.method}, retry ${attempt}/${ATTEMPTS} in ${RETRY_DELAY_MS}ms`,
      );
      await pause(RETRY_DELAY_MS);
    }
  }
}

async function attemptCall({method, params}: Call, {options, calls}: PageLine, lastCheck: () => void) {
  const id = generateRequestId();
  const message: CallMessage = {id, type: 'CALL', method, params};
  const answer = new Promise((resolve, reject) => calls.waiting.set(id, {resolve, reject}));
  try {
    await deliver(JSON.stringify(message), options(), lastCheck);
  } catch (failure) {
    takePendingCall(id, calls);
    throw failure;
  }

  const {documents} = calls;
  const timeoutMs = method === 'scrollLoadHistoryToTop' ? PULL_TIMEOUT_MS : TIMEOUT_MS;
  const giveUp = () => {
    console.error(`[OneTalk:callOneTalk] Call ${method} (${id}) timed out after ${timeoutMs}ms`);
    if (ACTING_METHODS.has(method) && calls.documents === documents) waitForStraggler(id, calls);
    takePendingCall(id, calls)?.reject(new OneTalkError(`Call ${method} timed out`, 'TIMEOUT'));
  };
  const entry = calls.waiting.get(id);
  if (entry) entry.timer = setTimeout(giveUp, timeoutMs);
  return {answer};
}

/** A search that the app has given up on still clicks its row, and the next reply would go there. */
function waitForStraggler(id: string, calls: PendingCalls) {
  let release: () => void;
  const ended = new Promise<void>(resolve => (release = resolve));
  const timer = setTimeout(end, STRAGGLER_WAIT_MS);
  function end() {
    clearTimeout(timer);
    calls.straggler = undefined;
    release();
  }
  calls.straggler = {id, ended, end};
}

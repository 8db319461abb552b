import {pause} from '../pause';
import {noteConnection} from './connection';

/** So long may a server, or the line to it, stay silent. */
const SILENCE_MS = 30_000;

/** An upload shows nothing of its progress. So it gets the time that a weak line needs for its size. */
const SLOWEST_BYTES_PER_MS = 25;

/** What is made on request, such as a spreadsheet, takes its time before the first byte. */
export const EXPORT_SILENCE_MS = 120_000;

/**
 * A phone that goes from one network to another cuts whatever is under way, and nobody knows whether it was done.
 * These changes come to the same when they are asked for twice.
 */
const REPEATABLE: readonly unknown[] = ['PUT', 'PATCH', 'DELETE'];
const REPEAT_AFTER_MS = [700, 2000];

function sizeOf(body: unknown): number {
  if (typeof body === 'string') return body.length;
  const {size, byteLength} = (body ?? {}) as {size?: number; byteLength?: number};
  return size ?? byteLength ?? 0;
}

export interface TimedAnswer {
  reply: Response;
  /** To be called whenever more of the answer has come. */
  heard: () => void;
}

/**
 * Sends a request and reads its answer. Every request ends: one that is silent for too long is given up, and
 * fails like one without a network.
 */
export async function fetchInTime<Answer>(
  address: string,
  options: RequestInit,
  read: (answer: TimedAnswer) => Answer | Promise<Answer>,
  silenceMs = SILENCE_MS,
): Promise<Answer> {
  const abort = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let giveUp = () => {};
  const silence = new Promise<never>((_, reject) => {
    giveUp = () => {
      // Before the abort, which would reject with an error of its own.
      reject(new TypeError('The server was silent for too long'));
      abort.abort();
    };
  });
  const waitFor = (ms: number) => {
    clearTimeout(timer);
    timer = setTimeout(giveUp, ms);
  };
  const heard = () => waitFor(silenceMs);
  let hasAnswer = false;

  const send = () => fetch(address, {...options, signal: abort.signal});

  async function sendAgain(failure: unknown): Promise<Response> {
    if (!REPEATABLE.includes(options.method)) throw failure;
    for (const ms of REPEAT_AFTER_MS) {
      if (abort.signal.aborted) break;
      await pause(ms);
      const reply = await send().catch(() => undefined);
      // A refusal proves nothing here. The first try may have done it, and a one-time code, say, is refused the
      // second time. A 404 counts as done: what was to be deleted is gone.
      if (reply?.ok || reply?.status === 404) return reply;
      if (reply) break;
    }
    throw failure;
  }

  async function ask(): Promise<Answer> {
    const reply = await send().catch(sendAgain);
    hasAnswer = true;
    noteConnection(false);
    heard();
    return read({reply, heard});
  }

  waitFor(silenceMs + sizeOf(options.body) / SLOWEST_BYTES_PER_MS);
  try {
    return await Promise.race([ask(), silence]);
  } catch (failure) {
    if (!hasAnswer) noteConnection(true);
    throw failure;
  } finally {
    clearTimeout(timer);
  }
}

/** The whole answer, however long it takes, as long as more of it comes. */
export async function readAllBytes({reply, heard}: TimedAnswer): Promise<ArrayBuffer> {
  const reader = reply.body?.getReader();
  if (!reader) return reply.arrayBuffer();
  const pieces: Uint8Array[] = [];
  let length = 0;
  for (let piece = await reader.read(); !piece.done; piece = await reader.read()) {
    heard();
    pieces.push(piece.value);
    length += piece.value.length;
  }
  const bytes = new Uint8Array(length);
  let end = 0;
  for (const piece of pieces) {
    bytes.set(piece, end);
    end += piece.length;
  }
  return bytes.buffer;
}

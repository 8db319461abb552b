import {createParser} from 'eventsource-parser';
import {noteConnection} from '@/core/request/connection';
import {failureText} from '@/core/request/failureText';
import type {EventStream} from '../types';

export type EventStreamRequest = {
  address: string;
  headers: Record<string, string>;
  body: string;
};

export type EventStreamHandlers = {
  onOpen: () => void;
  /** `lastEventId` is the id in force for the event, empty while none was sent. */
  onMessage: (event: {data: string; lastEventId: string}) => void;
  /** The server answered with a failure; `message` is the body of its answer. */
  onError: (event: {status: number; message: string}) => void;
  /** There was no answer, or it broke off. */
  onException: (event: {message: string; error: unknown}) => void;
  /** For a while nothing has come, not even the head of an answer. The line may be dead. */
  onSilence: () => void;
  /** The response came to its end. */
  onEnd: () => void;
};

export const SILENCE_MS = 45_000;

/**
 * Posts a request whose answer is a stream of events. It tells of a long silence but goes on waiting, and
 * never connects again by itself. After `close` no handler is called any more.
 */
export function openEventStream(request: EventStreamRequest, handlers: EventStreamHandlers): EventStream {
  const abort = new AbortController();
  let isClosed = false;
  let heardAt = Date.now();
  let timer: ReturnType<typeof setTimeout>;

  // Pieces come many times a second, so they only leave their time.
  function listen(ms: number): void {
    timer = setTimeout(() => {
      const restMs = heardAt + SILENCE_MS - Date.now();
      if (restMs > 0) listen(restMs);
      else handlers.onSilence();
    }, ms);
  }

  async function run(): Promise<void> {
    const {address, headers, body} = request;
    const response = await fetch(address, {method: 'POST', headers, body, signal: abort.signal}).catch(
      (failure: unknown) => {
        if (!isClosed) noteConnection(true);
        throw failure;
      },
    );
    noteConnection(false);
    if (!response.ok) {
      const message = await response.text().catch(() => '');
      if (!isClosed) handlers.onError({status: response.status, message});
      return;
    }
    if (isClosed) return;
    heardAt = Date.now();
    handlers.onOpen();

    let lastEventId = '';
    const parser = createParser({
      onEvent: ({id, data}) => {
        lastEventId = id ?? lastEventId;
        // One chunk may hold events behind the one that made the reader close.
        if (!isClosed) handlers.onMessage({data, lastEventId});
      },
    });
    // Kept over all chunks: a character may be split between two of them.
    const decoder = new TextDecoder();
    const reader = response.body?.getReader();
    // oxlint-disable-next-line no-unmodified-loop-condition -- `close` changes it during the wait
    while (reader && !isClosed) {
      const {done, value} = await reader.read();
      if (done) break;
      heardAt = Date.now();
      parser.feed(decoder.decode(value, {stream: true}));
    }
    if (!isClosed) handlers.onEnd();
  }

  listen(SILENCE_MS);
  run().catch((error: unknown) => {
    if (!isClosed) handlers.onException({message: failureText(error, 'Unknown error'), error});
  });

  return {
    close() {
      isClosed = true;
      clearTimeout(timer);
      abort.abort();
    },
  };
}

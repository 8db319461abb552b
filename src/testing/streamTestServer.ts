import type {ChatStreamEvent} from '@/state/chat/streams/applyStreamEvent';
import type {ChatMessage} from '@/state/chat/types';

type Sent = {
  chatId: string;
  query: URLSearchParams;
  headers: Record<string, string>;
  body: Record<string, unknown>;
};

/** The body of an open stream, seen from the server. */
export class StreamBody {
  private chunks: Uint8Array[] = [];
  private wake: () => void = () => undefined;
  private ending: 'end' | 'break' | undefined;

  sendBytes(...bytes: Uint8Array[]): void {
    this.chunks.push(...bytes);
    this.wake();
  }

  end(): void {
    this.ending = 'end';
    this.wake();
  }

  break(): void {
    this.ending = 'break';
    this.wake();
  }

  readonly reader = {
    read: async (): Promise<{done: boolean; value?: Uint8Array}> => {
      for (;;) {
        const value = this.chunks.shift();
        if (value) return {done: false, value};
        if (this.ending === 'end') return {done: true};
        if (this.ending === 'break') throw new TypeError('network connection lost');
        await new Promise<void>(resolve => {
          this.wake = resolve;
        });
      }
    },
  };
}

class TestConnection extends StreamBody {
  constructor(
    readonly request: Sent,
    readonly signal?: AbortSignal | null,
  ) {
    super();
    signal?.addEventListener('abort', () => this.break());
  }

  get isClosed(): boolean {
    return this.signal?.aborted ?? false;
  }

  send(event: ChatStreamEvent, id = ''): void {
    this.sendBytes(new TextEncoder().encode(`${id && `id: ${id}\n`}data: ${JSON.stringify(event)}\n\n`));
  }
}

type StreamAnswer = 'open' | 'unreachable' | {status: number; body: unknown};

/** Takes the place of the network in the tests of the chat engine. */
export class StreamTestServer {
  connections: TestConnection[] = [];
  /** Requests other than streams, "GET /chats/7/messages". */
  calls: string[] = [];
  /** What a chat's list on the server holds. */
  messages: ChatMessage[] = [];
  answerStream: (request: Sent) => StreamAnswer = () => 'open';
  answerCall: (call: string) => Promise<Response> | Response = () =>
    new Response(JSON.stringify({data: this.messages, has_more: false}));

  constructor() {
    globalThis.fetch = (async (address: string, options: RequestInit = {}) => {
      const {pathname, searchParams} = new URL(address);
      const path = pathname.replace(/^\/web/, '');
      const chatId = /^\/chats\/([^/]+)\/messages$/.exec(path)?.[1];
      if (options.method !== 'POST' || !chatId) {
        const query = searchParams.toString();
        const call = `${options.method ?? 'GET'} ${path}${query && `?${query}`}`;
        this.calls.push(call);
        return this.answerCall(call);
      }
      const request: Sent = {
        chatId,
        query: searchParams,
        headers: options.headers as Record<string, string>,
        body: JSON.parse(options.body as string) as Record<string, unknown>,
      };
      const connection = new TestConnection(request, options.signal);
      this.connections.push(connection);
      const answer = this.answerStream(request);
      if (answer === 'unreachable') throw new TypeError('Network request failed');
      if (answer === 'open') return {ok: true, status: 200, body: {getReader: () => connection.reader}};
      return new Response(JSON.stringify(answer.body), {status: answer.status});
    }) as typeof fetch;
  }

  get last(): TestConnection {
    const connection = this.connections.at(-1);
    if (!connection) throw new Error('No stream was asked for');
    return connection;
  }
}

let lastChatId = 1000;

/** The engine keeps its chats for the whole run, so each test takes a fresh one. */
export const newChatId = (): number => ++lastChatId;

/** Long enough for every piece of text to be written. */
export const WRITTEN_MS = 100;

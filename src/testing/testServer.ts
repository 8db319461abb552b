import {getGlobalAuthTokenStorage} from '@/core/storage/instances';

type Reply = Response | Promise<Response>;

export interface SentRequest {
  method: string;
  /** Behind the main backend's base address, with its query. */
  path: string;
  headers: Record<string, string>;
  /** The parsed JSON body. */
  body?: unknown;
}

export const json = (body: unknown, status = 200): Response => new Response(JSON.stringify(body), {status});

/** Takes the place of the network in unit tests: answers each request and keeps what was asked. */
export class TestServer {
  requests: SentRequest[] = [];
  private answer: (request: SentRequest) => Reply = () => json({});

  constructor() {
    globalThis.fetch = (async (address: string, options: RequestInit = {}) => {
      const {body} = options;
      const request: SentRequest = {
        method: options.method ?? 'GET',
        path: address.replace(/^https?:\/\/[^/]+(\/web)?/, ''),
        headers: (options.headers ?? {}) as Record<string, string>,
        ...(typeof body === 'string' && {body: JSON.parse(body) as unknown}),
      };
      this.requests.push(request);
      return this.answer(request);
    }) as typeof fetch;
  }

  /** Takes a JSON body with its status, or a function that makes the reply. */
  replyWith(answer: unknown, status = 200): void {
    this.answer =
      typeof answer === 'function' ? (answer as (request: SentRequest) => Reply) : () => json(answer, status);
  }

  get last(): SentRequest | undefined {
    return this.requests.at(-1);
  }
}

export const signIn = (accessToken: string, lastsMs = 3_600_000, userId = 'u1'): Promise<void> =>
  getGlobalAuthTokenStorage().setAllAuthData({
    accessToken,
    refreshToken: 'refresh',
    userId,
    expiresAt: new Date(Date.now() + lastsMs),
  });

import type {AnswerScript} from '../answer/script.ts';
import type {State} from '../data/state.ts';

/** A request as it came in. */
export interface SeenRequest {
  method: string;
  /** Without the "/web" of the main base address: "/chats/812/messages". Storage paths are whole. */
  path: string;
  query: Record<string, string>;
  /** Names in lower case. */
  headers: Record<string, string>;
  /** The JSON value, else the text, else (uploads) the bytes; undefined when there was none. */
  body: unknown;
  /** Arrival, milliseconds since the epoch. */
  at: number;
}

/**
 * Which requests a rule is for: "POST /chats/:id/messages" (a segment with a colon stands for any one,
 * a last "*" for all that follow, without a method every method counts), or a test of its own.
 */
export type RequestMatch = string | ((request: SeenRequest) => boolean);

export interface Rule {
  /** Ends the rule. Requests that it holds go on. */
  remove(): void;
}

export interface Hold extends Rule {
  /** Settles when the first matching request has come in. */
  arrived: Promise<SeenRequest>;
  /** Lets the held requests go on to their normal answers, and later ones through. */
  release(): void;
}

export interface FixedReply {
  status?: number;
  /** Sent as JSON. */
  json?: unknown;
  /** Sent as it stands, in place of `json`. */
  text?: string;
  headers?: Record<string, string>;
  /** How many requests get it; all when absent. */
  times?: number;
}

export interface Failure {
  /** Default 500. */
  status?: number;
  /** Default {error: "服务暂时不可用，请稍后重试"}. */
  json?: unknown;
  /** Cut the connection without an answer. */
  dropConnection?: boolean;
  /** The work is done all the same, once, and its answer lost: browsers send again what a cut line has swallowed. */
  afterWork?: boolean;
  /** How many requests fail; all when absent. */
  times?: number;
}

/**
 * What a test can do to the running backend. The newest matching rule comes first; a request meets at
 * most one `fail` or `reply`, after all its delays and holds.
 */
export interface BackendControls {
  /** Everything that came in, oldest first, preflight requests left out. */
  readonly requests: readonly SeenRequest[];
  requestsTo(match: RequestMatch): SeenRequest[];
  bodiesTo(match: RequestMatch): unknown[];
  /** The first matching request that came in after this call, or since `since` (a count of `requests`). */
  waitForRequest(match: RequestMatch, options?: {timeoutMs?: number; since?: number}): Promise<SeenRequest>;
  clearRequests(): void;

  hold(match: RequestMatch): Hold;
  delay(match: RequestMatch, ms: number): Rule;
  fail(match: RequestMatch, failure?: Failure): Rule;
  reply(match: RequestMatch, reply: FixedReply | ((request: SeenRequest) => FixedReply)): Rule;
  /** Ends every rule, script and held request. What is stored stays. */
  clearRules(): void;

  /** Answers the next question (or answered interrupt) of this chat, "any" = of any chat. */
  scriptAnswer(chatId: number | 'any', script: AnswerScript): void;

  /** Pace of the built-in answers: 1 as for a person, 0 without pauses. */
  setPace(pace: number): void;

  /**
   * The live records. Read and change them freely; `state.chats.insert({...})` and its like fill in
   * whatever is left out.
   */
  readonly state: State;
  /** A session for this user (default: the demonstration account) without the sign-in calls. */
  signIn(userId?: string): {access_token: string; refresh_token: string; expires_at: number; user_id: string};
  /** From now on this token is refused with 401. */
  expireToken(accessToken: string): void;
}

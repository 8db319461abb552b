import type {Context, MiddlewareHandler} from 'hono';
import type {Answers} from '../answer/answers.ts';
import type {AnswerScript} from '../answer/script.ts';
import type {State} from '../data/state.ts';
import type {Env} from '../web/http.ts';
import type {
  BackendControls,
  Failure,
  FixedReply,
  Hold,
  RequestMatch,
  Rule,
  SeenRequest,
} from './controls.ts';

type Test = (request: SeenRequest) => boolean;

interface ActiveRule {
  test: Test;
  /** Resolves when the request may go on. */
  wait?: (request: SeenRequest) => Promise<void>;
  answer?: (request: SeenRequest) => FixedReply | 'drop' | 'dropAfterWork';
  timesLeft: number;
  end?: () => void;
}

export class TestControls implements BackendControls {
  readonly state: State;
  readonly requests: SeenRequest[] = [];
  #answers: Answers;
  #rules: ActiveRule[] = [];
  #watchers = new Set<(request: SeenRequest) => void>();

  constructor(state: State, answers: Answers) {
    this.state = state;
    this.#answers = answers;
  }

  requestsTo(match: RequestMatch): SeenRequest[] {
    return this.requests.filter(matcher(match));
  }

  bodiesTo(match: RequestMatch): unknown[] {
    return this.requestsTo(match).map(({body}) => body);
  }

  waitForRequest(
    match: RequestMatch,
    {timeoutMs = 10_000, since = this.requests.length}: {timeoutMs?: number; since?: number} = {},
  ): Promise<SeenRequest> {
    const test = matcher(match);
    const early = this.requests.slice(since).find(test);
    if (early) return Promise.resolve(early);
    return new Promise((resolve, reject) => {
      const stop = () => {
        clearTimeout(timer);
        this.#watchers.delete(watch);
      };
      const watch = (request: SeenRequest) => {
        if (!test(request)) return;
        stop();
        resolve(request);
      };
      const timer = setTimeout(() => {
        stop();
        reject(new Error(`No request ${String(match)} within ${timeoutMs} ms`));
      }, timeoutMs);
      this.#watchers.add(watch);
    });
  }

  clearRequests(): void {
    this.requests.length = 0;
  }

  hold(match: RequestMatch): Hold {
    const released = Promise.withResolvers<void>();
    const arrival = Promise.withResolvers<SeenRequest>();
    const {remove} = this.#add({
      test: matcher(match),
      wait: request => {
        arrival.resolve(request);
        return released.promise;
      },
      timesLeft: Infinity,
      end: released.resolve,
    });
    return {arrived: arrival.promise, release: remove, remove};
  }

  delay(match: RequestMatch, ms: number): Rule {
    const wait = () => new Promise<void>(resolve => setTimeout(resolve, ms));
    return this.#add({test: matcher(match), wait, timesLeft: Infinity});
  }

  fail(match: RequestMatch, failure: Failure = {}): Rule {
    const {status = 500, json = {error: '服务暂时不可用，请稍后重试'}, times = Infinity} = failure;
    let isDone = !failure.afterWork;
    const answer = () => {
      if (isDone) return failure.dropConnection || failure.afterWork ? 'drop' : {status, json};
      isDone = true;
      return 'dropAfterWork';
    };
    return this.#add({test: matcher(match), answer, timesLeft: times});
  }

  reply(match: RequestMatch, reply: FixedReply | ((request: SeenRequest) => FixedReply)): Rule {
    const answer = typeof reply === 'function' ? reply : () => reply;
    const times = typeof reply === 'function' ? undefined : reply.times;
    return this.#add({test: matcher(match), answer, timesLeft: times ?? Infinity});
  }

  clearRules(): void {
    for (const rule of this.#rules) rule.end?.();
    this.#rules = [];
    this.#answers.clearScripts();
  }

  scriptAnswer(chatId: number | 'any', script: AnswerScript): void {
    this.#answers.script(chatId, script);
  }

  setPace(pace: number): void {
    this.#answers.pace = pace;
  }

  signIn(userId?: string) {
    const user = userId ? this.state.userByUuid(userId) : this.state.demoUser;
    if (!user) throw new Error('There is no such user');
    return this.state.openSession(user.user_id);
  }

  expireToken(accessToken: string): void {
    this.state.sessions.delete(accessToken);
  }

  #add(rule: ActiveRule): Rule {
    this.#rules.unshift(rule);
    return {
      remove: () => {
        this.#rules = this.#rules.filter(other => other !== rule);
        rule.end?.();
      },
    };
  }

  /** Notes every request and lets the rules act on it before the routes do. */
  readonly middleware: MiddlewareHandler<Env> = async (c, next) => {
    const request = await read(c);
    this.requests.push(request);
    for (const watch of this.#watchers) watch(request);

    const rules = this.#rules.filter(rule => rule.test(request));
    await Promise.all(rules.map(rule => rule.wait?.(request)));

    const answering = rules.find(rule => rule.answer && rule.timesLeft > 0);
    if (!answering?.answer) return next();
    answering.timesLeft -= 1;
    const reply = answering.answer(request);
    if (reply === 'dropAfterWork') await next();
    if (reply === 'drop' || reply === 'dropAfterWork') {
      c.env.incoming.socket.destroy();
      return c.body(null);
    }
    const {status = 200, json, text, headers} = reply;
    const isJson = text === undefined && json !== undefined;
    return new Response(isJson ? JSON.stringify(json) : (text ?? null), {
      status,
      headers: {...(isJson && {'Content-Type': 'application/json'}), ...headers},
    });
  };
}

async function read(c: Context<Env>): Promise<SeenRequest> {
  const at = Date.now();
  const bytes = new Uint8Array(await c.req.arrayBuffer());
  return {
    method: c.req.method,
    path: c.req.path.replace(/^\/web(?=\/|$)/, '') || '/',
    query: c.req.query(),
    headers: c.req.header(),
    body: readContent(bytes, c.req.header('Content-Type') ?? ''),
    at,
  };
}

function readContent(bytes: Uint8Array, type: string): unknown {
  if (bytes.length === 0) return undefined;
  if (!/json|text/.test(type)) return bytes;
  const text = new TextDecoder().decode(bytes);
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

function matcher(match: RequestMatch): Test {
  if (typeof match === 'function') return match;
  const [path = '', method] = match.split(' ').toReversed();
  const source = path
    .replace(/[.+?^${}()|[\]\\]/g, '\\$&')
    .replace(/:\w+/g, '[^/]+')
    .replace(/\*$/, '.*');
  const pattern = new RegExp(`^${source}$`);
  return request => (!method || request.method === method) && pattern.test(request.path);
}

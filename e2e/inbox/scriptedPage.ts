import {join} from 'node:path';
import type {Page} from '@playwright/test';
import {INBOX_PATH} from '../../backend/inbox/places.ts';
import {readModuleText} from '../../scripts/pageModules.cjs';
import type {
  ErrorRecord,
  PageMessage,
  PageMethod,
  PageResult,
  ResultMessage,
} from '../../src/onetalk/protocol.ts';
import {scriptText} from '../../src/onetalk/scriptText.ts';

const moduleOf = (name: string) => readModuleText(join(import.meta.dirname, '../../src/onetalk/page', name));

/** What the page's window is given here. */
interface Hosted {
  posted: PageMessage[];
  ReactNativeWebView?: {postMessage(text: string): void};
  OneTalkReceive(message: unknown): boolean;
}

/** Runs in the page: its timers follow each other without the waits between them, while its clocks jump along. */
function skipWaits() {
  const timers = new Map<number, {at: number; run: () => void; every?: number}>();
  let now = Date.now();
  let lastId = 0;
  const add = (run: () => void, ms = 0, every?: number) => (
    timers.set(++lastId, {at: now + ms, run, every}),
    lastId
  );
  const clear = (id: number) => timers.delete(id);
  const nextTask = () =>
    new Promise(resolve => {
      const {port1, port2} = new MessageChannel();
      port1.onmessage = resolve;
      port2.postMessage(null);
    });
  const hasScrolled = new Set<Element>();
  const {set, get} = Object.getOwnPropertyDescriptor(Element.prototype, 'scrollTop')!;
  Object.defineProperty(Element.prototype, 'scrollTop', {
    get,
    set(this: Element, top: number) {
      const before = this.scrollTop;
      set!.call(this, top);
      if (this.scrollTop !== before) hasScrolled.add(this);
    },
  });
  // The browser reports a scroll with its next frame, which may be seconds away by this clock.
  addEventListener('scroll', event => event.isTrusted && event.stopPropagation(), true);

  async function pass(ms: number, isOver = () => false) {
    const end = now + ms;
    for (await nextTask(); !isOver(); await nextTask()) {
      for (const element of hasScrolled) element.dispatchEvent(new Event('scroll'));
      hasScrolled.clear();
      const [id, timer] = [...timers].toSorted(([, a], [, b]) => a.at - b.at)[0] ?? [];
      now = Math.min(timer?.at ?? end, end);
      if (!timer || timer.at > end) return;
      if (timer.every) timer.at += timer.every;
      else clear(id!);
      timer.run();
    }
  }
  Date.now = () => now;
  performance.now = () => now - performance.timeOrigin;
  Object.assign(window, {
    pass,
    setTimeout: (run: (...values: unknown[]) => void, ms?: number, ...values: unknown[]) =>
      add(() => run(...values), ms),
    setInterval: (run: () => void, ms: number) => add(run, ms, ms),
    clearTimeout: clear,
    clearInterval: clear,
  });
}

declare const window: Hosted & {pass(ms: number, isOver?: () => boolean): Promise<void>};

const LONGEST_CALL_MS = 120_000;

/** The stand-in alone in a tab, with the test as its host. Its time stands still until the test lets it pass. */
export async function scriptedPage(page: Page, port: string) {
  const origin = (site: string) => `http://${site}.localhost:${port}`;
  const sites = {inbox: origin('inbox'), login: origin('signin'), mainPage: origin('inbox') + INBOX_PATH};
  await page.addInitScript(skipWaits);
  await page.addInitScript(() => {
    window.posted = [];
    window.ReactNativeWebView = {postMessage: text => window.posted.push(JSON.parse(text))};
    // Ten lines a second of skipped time would flood the test's connection to the browser.
    console.debug = () => {};
  });

  let lastId = 0;
  /** Starts a call; the function that it gives lets time pass until the answer is there. */
  async function begin(method?: string, params?: unknown) {
    const id = `call-${++lastId}`;
    await page.evaluate(call => window.OneTalkReceive(JSON.stringify(call)), {
      id,
      type: 'CALL',
      method,
      params,
    });
    return () =>
      page.evaluate(
        async ({id, limit}) => {
          const answer = () =>
            window.posted.findLast(message => message.type === 'RESULT' && message.id === id);
          await window.pass(limit, () => answer() !== undefined);
          return answer() as ResultMessage;
        },
        {id, limit: LONGEST_CALL_MS},
      );
  }
  const answerTo = async (method?: string, params?: unknown) => (await begin(method, params))();

  return {
    origin,
    begin,
    answerTo,
    bootstrap: () => page.evaluate<boolean>(scriptText(moduleOf('bootstrap.ts'), sites)),
    runtime: () => page.evaluate<boolean>(scriptText(moduleOf('runtime.ts'))),
    pass: (ms: number) => page.evaluate(time => window.pass(time), ms),
    now: () => page.evaluate(() => Date.now()),
    posted: <Type extends PageMessage['type']>(type: Type) =>
      page.evaluate(wanted => window.posted.filter(message => message.type === wanted), type) as Promise<
        Extract<PageMessage, {type: Type}>[]
      >,
    async call<Method extends PageMethod>(method: Method, params?: unknown) {
      const {ok, result, error} = await answerTo(method, params);
      if (!ok) throw new Error(`${method} failed: ${JSON.stringify(error)}`);
      return result as PageResult<Method>;
    },
    errorOf: async (method?: string, params?: unknown): Promise<ErrorRecord | undefined> =>
      (await answerTo(method, params)).error,
  };
}

export type ScriptedPage = Awaited<ReturnType<typeof scriptedPage>>;

import {spawn} from 'node:child_process';
import {mkdtempSync, rmSync, writeFileSync} from 'node:fs';
import {tmpdir} from 'node:os';
import {join} from 'node:path';
import {createInterface} from 'node:readline';
import {findFirefox} from '../../scripts/setup.mjs';
import {keyActions, KEYS, pressActions, type Size, type Visitor} from './visitor.ts';

/** No page of its own, no look for news, and texts in Chinese as its users have them. */
const PREFERENCES = {
  'browser.startup.homepage': 'about:blank',
  'browser.startup.page': 0,
  'browser.shell.checkDefaultBrowser': false,
  'datareporting.policy.dataSubmissionEnabled': false,
  'app.update.enabled': false,
  'app.normandy.enabled': false,
  'network.captive-portal-service.enabled': false,
  'network.connectivity-service.enabled': false,
  'intl.accept_languages': 'zh-CN',
};

interface Reply {
  id?: number;
  type?: string;
  message?: string;
  result?: never;
}

/** A Firefox as its users have it, spoken to by WebDriver's own protocol over a socket. */
export async function openFirefox({width, height}: Size): Promise<Visitor> {
  const profile = mkdtempSync(join(tmpdir(), 'firefox-'));
  const preferences = Object.entries(PREFERENCES).map(
    ([name, value]) => `user_pref(${JSON.stringify(name)}, ${JSON.stringify(value)});`,
  );
  writeFileSync(join(profile, 'user.js'), preferences.join('\n'));
  const browser = spawn(
    findFirefox(),
    ['--headless', '--no-remote', '--profile', profile, '--remote-debugging-port=0'],
    {stdio: ['ignore', 'ignore', 'pipe'], env: {...process.env, HOME: profile, TZ: 'Asia/Shanghai'}},
  );
  const ended = new Promise(resolve => browser.once('exit', resolve));
  // A walk that runs out of time never comes to its end.
  process.once('exit', () => browser.kill('SIGKILL'));

  const address = await new Promise<string>((resolve, reject) => {
    createInterface({input: browser.stderr}).on('line', line => {
      const found = /listening on (ws:\S+)/.exec(line)?.[1];
      if (found) resolve(found);
    });
    browser.once('exit', () => reject(new Error('Firefox has ended at its start')));
  });
  const socket = new WebSocket(`${address}/session`);
  await new Promise((resolve, reject) => {
    socket.addEventListener('open', resolve);
    socket.addEventListener('error', () => reject(new Error('Firefox takes no session')));
  });

  const waiting = new Map<number, (reply: Reply) => void>();
  socket.addEventListener('message', ({data}) => {
    const reply = JSON.parse(String(data)) as Reply;
    if (reply.id !== undefined) waiting.get(reply.id)?.(reply);
  });
  let count = 0;
  async function send<Result>(method: string, params: object): Promise<Result> {
    const id = ++count;
    const reply = await new Promise<Reply>(resolve => {
      waiting.set(id, resolve);
      socket.send(JSON.stringify({id, method, params}));
    });
    waiting.delete(id);
    if (reply.type === 'error') throw new Error(`Firefox: ${method}: ${reply.message}`);
    return reply.result as Result;
  }

  await send('session.new', {capabilities: {}});
  const {contexts} = await send<{contexts: {context: string}[]}>('browsingContext.getTree', {});
  const {context} = contexts[0]!;
  await send('browsingContext.setViewport', {context, viewport: {width, height}});
  const act = (actions: unknown[]) => send<void>('input.performActions', {context, actions});

  return {
    goTo: url => send('browsingContext.navigate', {context, url, wait: 'interactive'}),
    async ask(question, ...parameters) {
      const expression = `JSON.stringify((${String(question)})(...${JSON.stringify(parameters)})) ?? 'null'`;
      const {result, exceptionDetails} = await send<{
        result?: {value: string};
        exceptionDetails?: {text: string};
      }>('script.evaluate', {expression, target: {context}, awaitPromise: false});
      if (!result) throw new Error(`Firefox: ${exceptionDetails?.text}`);
      return JSON.parse(result.value) as never;
    },
    press: (x, y, toX) => act(pressActions(x, y, toX)),
    type: text => act(keyActions([...text])),
    key: name => act(keyActions([KEYS[name]])),
    wheel(x, y, steps) {
      const turn = {
        type: 'scroll',
        x: Math.round(x),
        y: Math.round(y),
        deltaX: 0,
        deltaY: Math.sign(steps) * 120,
      };
      return act([{type: 'wheel', id: 'wheel', actions: Array.from({length: Math.abs(steps)}, () => turn)}]);
    },
    async picture() {
      const {data} = await send<{data: string}>('browsingContext.captureScreenshot', {context});
      return Buffer.from(data, 'base64');
    },
    async close() {
      await send('browser.close', {}).catch(() => undefined);
      browser.kill('SIGKILL');
      await ended;
      rmSync(profile, {recursive: true, force: true, maxRetries: 5});
    },
  };
}

import {execFileSync, spawn, type ChildProcess} from 'node:child_process';
import {globSync, mkdirSync, mkdtempSync, rmSync, writeFileSync} from 'node:fs';
import {createServer, type AddressInfo} from 'node:net';
import {tmpdir} from 'node:os';
import {join} from 'node:path';
import {hasWebKit} from '../../scripts/setup.mjs';
import {keyActions, KEYS, pressActions, type Size, type Visitor} from './visitor.ts';

const MINI_BROWSERS = '/usr/lib/*/webkit2gtk-4.*/MiniBrowser';

/** The address bar would keep the window from becoming as narrow as a phone. */
const NARROW_BARS =
  '* {min-width: 0; padding: 0; margin: 0; border-width: 0; font-size: 1px; -gtk-icon-transform: scale(0);} button, entry {min-width: 1px;}';

export const findWebKit = (): string | undefined => (hasWebKit() ? globSync(MINI_BROWSERS)[0] : undefined);

/** No command takes so long. A driver that hangs is named by it, and the walk can start again. */
const MOST_MS = 40_000;

/** Now and then the driver loses the page's answer, and gives the next one. */
const ANSWER_MS = 4000;

async function freePort(): Promise<number> {
  const server = createServer();
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve));
  const {port} = server.address() as AddressInfo;
  await new Promise(resolve => server.close(resolve));
  return port;
}

/** A process group ends as a whole: the driver leaves its browser behind. */
function end({pid}: ChildProcess): void {
  try {
    if (pid) process.kill(-pid, 'SIGKILL');
  } catch {
    // It has ended by itself.
  }
}

export async function openWebKit(size: Size): Promise<Visitor> {
  const port = await freePort();
  const home = mkdtempSync(join(tmpdir(), 'webkit-'));
  mkdirSync(join(home, 'gtk-3.0'));
  writeFileSync(join(home, 'gtk-3.0/gtk.css'), NARROW_BARS);
  const display = `:${port}`;
  const screen = spawn('Xvfb', [display, '-screen', '0', '1600x1100x24', '-nolisten', 'tcp'], {
    detached: true,
    stdio: 'ignore',
  });
  const driver = spawn('WebKitWebDriver', [`--port=${port}`], {
    detached: true,
    stdio: 'ignore',
    env: {
      ...process.env,
      DISPLAY: display,
      GDK_BACKEND: 'x11',
      XDG_CONFIG_HOME: home,
      XDG_DATA_HOME: home,
      XDG_CACHE_HOME: home,
      LC_ALL: 'C.UTF-8',
      TZ: 'Asia/Shanghai',
      WEBKIT_DISABLE_SANDBOX_THIS_IS_DANGEROUS: '1',
      LIBGL_ALWAYS_SOFTWARE: '1',
    },
  });
  // A walk that runs out of time never comes to its end.
  process.once('exit', () => [driver, screen].forEach(end));
  let session = '';

  async function send<Value>(method: string, path: string, body?: unknown, mostMs = MOST_MS): Promise<Value> {
    const reply = await fetch(`http://127.0.0.1:${port}${session}${path}`, {
      method,
      signal: AbortSignal.timeout(mostMs),
      body: method === 'POST' ? JSON.stringify(body ?? {}) : undefined,
    });
    const {value} = (await reply.json()) as {value: Value & {error?: string; message?: string}};
    if (!reply.ok) throw new Error(`WebKit: ${value.error} ${value.message}`);
    return value;
  }

  async function start(): Promise<void> {
    const options = {binary: findWebKit(), args: ['--automation']};
    const capabilities = {alwaysMatch: {'webkitgtk:browserOptions': options, pageLoadStrategy: 'eager'}};
    for (let tries = 1; ; tries += 1) {
      try {
        const {sessionId} = await send<{sessionId: string}>('POST', '/session', {capabilities});
        session = `/session/${sessionId}`;
        return;
      } catch (failure) {
        if (tries === 50) throw failure;
        await new Promise(resolve => setTimeout(resolve, 100));
      }
    }
  }

  async function close(): Promise<void> {
    if (session) await send('DELETE', '').catch(() => undefined);
    end(driver);
    end(screen);
    rmSync(home, {recursive: true, force: true, maxRetries: 3});
  }

  const onScreen = (...orders: string[]) =>
    execFileSync('xdotool', orders, {env: {...process.env, DISPLAY: display}});
  const act = (actions: unknown[]) => send<void>('POST', '/actions', {actions});

  const visitor: Visitor = {
    goTo: url => send('POST', '/url', {url}),
    async ask(question, ...parameters) {
      const script = {script: `return (${String(question)})(...arguments)`, args: parameters};
      try {
        return await send('POST', '/execute/sync', script, ANSWER_MS);
      } catch (failure) {
        if ((failure as Error).name !== 'TimeoutError') throw failure;
        return send('POST', '/execute/sync', script);
      }
    },
    press: (x, y, toX) => act(pressActions(x, y, toX)),
    type: text => act(keyActions([...text])),
    key: name => act(keyActions([KEYS[name]])),
    // The driver knows no wheel, so the screen's own mouse turns one: buttons 4 and 5.
    async wheel(x, y, steps) {
      const barHeight = await visitor.ask(() => outerHeight - innerHeight);
      const turn = ['click', '--repeat', String(Math.abs(steps)), '--delay', '20', steps < 0 ? '4' : '5'];
      const move = ['mousemove', String(Math.round(x)), String(Math.round(y + barHeight))];
      onScreen(...move, ...turn);
    },
    picture: async () => Buffer.from(await send<string>('GET', '/screenshot'), 'base64'),
    close,
  };

  try {
    await start();
    await send('POST', '/window/rect', {x: 0, y: 0, ...size});
    const inner = await visitor.ask(() => ({width: innerWidth, height: innerHeight}));
    // The window's own frame is on top of what the page gets.
    await send('POST', '/window/rect', {
      width: 2 * size.width - inner.width,
      height: 2 * size.height - inner.height,
    });
    // No window manager does it, and a page without the keyboard shows no focus.
    onScreen('search', '--sync', '--onlyvisible', '--name', '.', 'windowfocus');
    return visitor;
  } catch (failure) {
    await close();
    throw failure;
  }
}

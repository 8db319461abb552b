import {existsSync, readFileSync, statSync} from 'node:fs';
import {createSecureServer} from 'node:http2';
import type {AddressInfo} from 'node:net';
import {extname, join} from 'node:path';
import {brotliCompressSync} from 'node:zlib';
import {startBackend, type BackendControls} from '../backend/server.ts';
import {openBrowser, openProfile} from '../e2e/fixtures.ts';
import {IN_THE_HAND} from '../e2e/web.ts';
import {buildApp} from '../scripts/buildApp.ts';
import {createCertificate} from './certificate.ts';
import type {Figure} from './figures.ts';
import {SLOWER} from './watchedPage.ts';

const RUNS = 5;
/** A phone on a middling mobile network. */
const NETWORK = {offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 94_000};

interface Visit {
  what: string;
  path: (backend: BackendControls) => string;
  /** Part of what the visitor has come to read. */
  text: string;
  atMost: Readings;
}

interface Readings {
  /** Milliseconds until the text shows. */
  text: number;
  /** Milliseconds until anything shows. */
  drawing: number;
  /** Bytes over the line until the page asks for nothing more. */
  bytes: number;
}

const DOCUMENT = {text: 2000, drawing: 800, bytes: 240_000};
const VISITS: Visit[] = [
  {
    what: 'a shared chat',
    path: ({state}) => `/sharing?sharing_hash=${state.sharings.all()[0]!.hash}`,
    text: '的AI分析',
    atMost: {text: 2800, drawing: 800, bytes: 330_000},
  },
  {what: 'the sign-in', path: () => '/login', text: '手机号登录', atMost: DOCUMENT},
  {what: 'a legal text', path: () => '/privacy', text: '我们只收集提供服务所必需的信息', atMost: DOCUMENT},
];

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
};
const PACKED = new Set(['.html', '.js', '.json', '.svg', '.ttf']);

/** Serves the site as a good host does: over HTTP/2, packed with Brotli. */
async function servePacked(folder: string): Promise<{url: string; close: () => void}> {
  const known = new Map<string, {type: string; body: Buffer; isPacked: boolean}>();
  const readFile = (path: string) => {
    const file = join(folder, path);
    const type = extname(file);
    const isPacked = PACKED.has(type);
    const body = readFileSync(file);
    return {type: TYPES[type] ?? 'image/x-icon', body: isPacked ? brotliCompressSync(body) : body, isPacked};
  };
  const server = createSecureServer(createCertificate(), (request, response) => {
    const {pathname} = new URL(request.url, 'https://localhost');
    const isFile = existsSync(join(folder, pathname)) && statSync(join(folder, pathname)).isFile();
    const path = isFile ? pathname : '/index.html';
    const {type, body, isPacked} = known.get(path) ?? readFile(path);
    known.set(path, {type, body, isPacked});
    response.writeHead(200, {'content-type': type, ...(isPacked && {'content-encoding': 'br'})});
    response.end(body);
  });
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve));
  const {port} = server.address() as AddressInfo;
  return {url: `https://localhost:${port}`, close: () => server.close()};
}

/** Runs in the page, before its own scripts. */
function watchForText(text: string): void {
  const watcher = new MutationObserver(() => {
    if (!document.getElementById('root')?.textContent.includes(text)) return;
    watcher.disconnect();
    // The frame after the one that holds it: then it has been painted.
    requestAnimationFrame(() => requestAnimationFrame(() => performance.mark('text')));
  });
  watcher.observe(document, {childList: true, subtree: true, characterData: true});
}

type Browser = Parameters<typeof openProfile>[0];

/** One visit of somebody who has never been here. */
async function visit(browser: Browser, address: string, text: string): Promise<Readings> {
  const context = await openProfile(browser, {...IN_THE_HAND, ignoreHTTPSErrors: true});
  const page = await context.newPage();
  const line = await context.newCDPSession(page);
  await line.send('Network.enable');
  await line.send('Network.emulateNetworkConditions', NETWORK);
  await line.send('Emulation.setCPUThrottlingRate', {rate: SLOWER});
  let bytes = 0;
  line.on('Network.loadingFinished', ({encodedDataLength}) => (bytes += encodedDataLength));
  await page.addInitScript(watchForText, text);
  await page.goto(address, {waitUntil: 'commit'});
  await page.waitForFunction(() => performance.getEntriesByName('text').length > 0, undefined, {
    polling: 200,
  });
  await page.waitForLoadState('networkidle');
  const times = await page.evaluate(() => ({
    text: performance.getEntriesByName('text')[0]!.startTime,
    drawing: performance.getEntriesByName('first-paint')[0]!.startTime,
  }));
  await context.close();
  return {...times, bytes};
}

function middleOf(values: number[]): {value: number; spread: number} {
  const sorted = values.toSorted((one, other) => one - other);
  return {value: sorted[sorted.length >> 1]!, spread: sorted.at(-1)! - sorted[0]!};
}

/** What somebody waits who opens a public page for the first time, on a phone. */
export async function measure(): Promise<Figure[]> {
  const site = await servePacked(await buildApp('web', {quiet: true}));
  const server = await startBackend({controls: true, pace: 0});
  const context = await openBrowser(server.port, {});
  const browser = context.browser()!;

  const figures: Figure[] = [];
  for (const {what, path, text, atMost} of VISITS) {
    const address = site.url + path(server.controls!);
    // The server packs its files for the first one.
    await visit(browser, address, text);
    const runs: Readings[] = [];
    for (let run = 0; run < RUNS; run++) runs.push(await visit(browser, address, text));
    const figure = (name: keyof Readings, words: string, unit: string): Figure => ({
      what: `${what}: ${words}`,
      unit,
      ...middleOf(runs.map(reading => reading[name])),
      atMost: atMost[name],
    });
    figures.push(
      figure('text', 'its text shows after', 'ms'),
      figure('drawing', 'something shows after', 'ms'),
      figure('bytes', 'bytes over the line', ''),
    );
  }
  await browser.close();
  await server.stop();
  site.close();
  return figures;
}

import type {Page} from '@playwright/test';
import {startBackend, type BackendControls} from '../backend/server.ts';
import {openBrowser} from '../e2e/fixtures.ts';
import {openPhoneBrowser, signIn} from '../e2e/phone.ts';
import {plantSession, WIDE} from '../e2e/web.ts';
import {buildApp} from '../scripts/buildApp.ts';
import {serveFolder} from '../scripts/staticSite.ts';

/** For `slowDown`: about a cheap phone's processor. */
export const SLOWER = 4;

/** What the page's main thread has done so far, in milliseconds of processor time. */
interface ThreadWork {
  script: number;
  /** Script, layout and painting together. */
  all: number;
}

export interface PhonePage {
  page: Page;
  backend: BackendControls;
  work: () => Promise<ThreadWork>;
  /** Bytes of script memory still in use after a clean-up. */
  usedMemory: () => Promise<number>;
  /** Makes the page's processor this many times slower. */
  slowDown: (rate: number) => Promise<void>;
  close: () => Promise<void>;
}

interface PhonePageOptions {
  /** Puts records into the account before the user signs in. */
  fill?: (backend: BackendControls) => void;
  /** Runs in the page before the app's own scripts. */
  script?: () => void;
  /** The web build in a wide window takes the phone's place. */
  isWide?: boolean;
}

/** The app as a phone shows it, signed in, with a backend of its own that answers at once. */
export async function openPhonePage({
  fill,
  script,
  isWide = false,
}: PhonePageOptions = {}): Promise<PhonePage> {
  const site = await serveFolder(await buildApp(isWide ? 'web' : 'phone', {quiet: true}), 0);
  const server = await startBackend({controls: true, seed: 'empty', pace: 0});
  const backend = server.controls!;
  fill?.(backend);

  const context = await (isWide
    ? openBrowser(server.port, {viewport: WIDE, baseURL: site.url})
    : openPhoneBrowser(site.url, server.port));
  if (script) await context.addInitScript(script);
  const page = await context.newPage();
  const browserSide = await context.newCDPSession(page);
  // Counted by the thread's own clock: what else the machine does makes it hardly longer.
  await browserSide.send('Performance.enable', {timeDomain: 'threadTicks'});

  async function readMetric(...names: string[]): Promise<number[]> {
    const {metrics} = await browserSide.send('Performance.getMetrics');
    return names.map(name => metrics.find(metric => metric.name === name)?.value ?? 0);
  }

  if (isWide) await plantSession(page, backend.signIn()).then(() => page.goto('/chat'));
  else await signIn(page);
  // The app opens on a new chat.
  await page.getByText('新对话').first().waitFor();
  return {
    page,
    backend,
    async work() {
      const [script = 0, all = 0] = await readMetric('ScriptDuration', 'TaskDuration');
      return {script: script * 1000, all: all * 1000};
    },
    async usedMemory() {
      await browserSide.send('HeapProfiler.collectGarbage');
      return (await readMetric('JSHeapUsedSize'))[0] ?? 0;
    },
    slowDown: async rate => {
      await browserSide.send('Emulation.setCPUThrottlingRate', {rate});
    },
    async close() {
      await context.browser()?.close();
      await server.stop();
      site.close();
    },
  };
}

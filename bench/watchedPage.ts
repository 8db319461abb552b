import type {BrowserContext, Page} from '@playwright/test';

/** For `slowDown`: about a cheap phone's processor. */
export const SLOWER = 4;

/** What the page's main thread has done so far, in milliseconds of processor time. */
interface ThreadWork {
  script: number;
  /** Script, layout and painting together. */
  all: number;
}

export interface WatchedPage {
  page: Page;
  work: () => Promise<ThreadWork>;
  /** Bytes of script memory still in use after a clean-up. */
  usedMemory: () => Promise<number>;
  /** Makes the page's processor this many times slower. */
  slowDown: (rate: number) => Promise<void>;
  /** Ends the browser, too. */
  close: () => Promise<void>;
}

/** An empty page that tells what it takes of its processor. */
export async function openWatched(context: BrowserContext): Promise<WatchedPage> {
  const page = await context.newPage();
  const browserSide = await context.newCDPSession(page);
  // Counted by the thread's own clock: what else the machine does makes it hardly longer.
  await browserSide.send('Performance.enable', {timeDomain: 'threadTicks'});

  async function readMetric(...names: string[]): Promise<number[]> {
    const {metrics} = await browserSide.send('Performance.getMetrics');
    return names.map(name => metrics.find(metric => metric.name === name)?.value ?? 0);
  }

  return {
    page,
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
    },
  };
}

import type {Page} from '@playwright/test';

interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  tdur?: number;
  args?: {name?: string};
}

/** Records the page's tasks; the returned function ends that and gives the longest, in processor time. */
export async function watchTasks(page: Page): Promise<() => Promise<number>> {
  const browser = page.context().browser()!;
  await browser.startTracing(page, {categories: ['disabled-by-default-devtools.timeline', '__metadata']});
  return async () => {
    const {traceEvents} = JSON.parse(String(await browser.stopTracing())) as {traceEvents: TraceEvent[]};
    const isPage = new Set(
      traceEvents.filter(({args}) => args?.name === 'CrRendererMain').map(({pid, tid}) => `${pid} ${tid}`),
    );
    const tasks = traceEvents.filter(({name, pid, tid}) => name === 'RunTask' && isPage.has(`${pid} ${tid}`));
    return tasks.reduce((longest, {tdur = 0}) => Math.max(longest, tdur / 1000), 0);
  };
}

/** Counts the frames that the page misses; the returned function ends that and gives their share, in percent. */
export async function watchFrames(page: Page): Promise<() => Promise<number>> {
  const frames = await page.evaluateHandle(() => {
    const seen = {drawn: 0, first: 0, last: 0, isOver: false};
    requestAnimationFrame(function count(now) {
      seen.first ||= now;
      seen.last = now;
      seen.drawn++;
      if (!seen.isOver) requestAnimationFrame(count);
    });
    return seen;
  });
  return () =>
    frames.evaluate(seen => {
      seen.isOver = true;
      const due = Math.round((seen.last - seen.first) / (1000 / 60)) + 1;
      return (Math.max(due - seen.drawn, 0) / due) * 100;
    });
}

import type {Page} from '@playwright/test';
import type {RequestMatch} from '../backend/testing/controls.ts';
import {startBackend, type BackendControls} from '../backend/server.ts';
import {openBrowser} from '../e2e/fixtures.ts';
import {plantSession, WIDE} from '../e2e/web.ts';
import {buildApp} from '../scripts/buildApp.ts';
import {serveFolder} from '../scripts/staticSite.ts';
import type {Figure} from './figures.ts';
import {countRedraws, readRedraws} from './redraws.ts';

const PAGE_SIZE = 20;
/** A few neighbours each, of which the best counts. */
const EARLY = [2, 3, 4];
const LATE = [98, 99, 100];

function addLedger({state}: BackendControls): void {
  const {user_id} = state.demoUser;
  const {id: org_id} = state.organizations.insert({name: '海贸'});
  state.memberships.insert({org_id, user_id, user_role: 'super_admin'});
  for (let count = 0; count < 102 * PAGE_SIZE; count++) state.ledger.insert({user_id, total_points: -5});
}

/** Scrolls through the ledger and tells what the measured pages added to a meter, each from its answer on. */
async function measurePages(page: Page, backend: BackendControls, read: () => Promise<number>) {
  const costs = new Map<number, number>();
  await page.goto('/team/points');
  await page.getByRole('cell').first().waitFor();
  const table = page.getByRole('table');
  for (let number = 2; number <= Math.max(...LATE); number++) {
    const isMeasured = [...EARLY, ...LATE].includes(number);
    const height = await table.evaluate(list => list.scrollHeight);
    const isNext: RequestMatch = ({path, query}) =>
      path.endsWith('/details') && query.page === String(number);
    const answer = backend.hold(isNext);
    await Promise.all([
      backend.waitForRequest(isNext),
      table.evaluate(list => (list.scrollTop = list.scrollHeight)),
    ]);
    if (isMeasured) await page.waitForTimeout(500);
    const before = await read();
    answer.release();
    await page.waitForFunction(
      was => document.querySelector('[role=table]')!.scrollHeight > was + 1200,
      height,
    );
    if (isMeasured) await page.waitForTimeout(500);
    costs.set(number, (await read()) - before);
  }
  const costsOf = (numbers: number[]) => numbers.map(number => costs.get(number) ?? Infinity);
  return {early: costsOf(EARLY), late: costsOf(LATE)};
}

/** The organisation's ledger, at its second page and at its hundredth. */
export async function measure(): Promise<Figure[]> {
  const site = await serveFolder(await buildApp('web', {quiet: true}), 0);
  const server = await startBackend({controls: true, seed: 'empty', pace: 0});
  const backend = server.controls!;
  addLedger(backend);
  const context = await openBrowser(server.port, {baseURL: site.url, viewport: WIDE});
  const page = await context.newPage();
  await plantSession(page, backend.signIn());

  const browserSide = await context.newCDPSession(page);
  await browserSide.send('Performance.enable', {timeDomain: 'threadTicks'});
  const times = await measurePages(page, backend, async () => {
    const {metrics} = await browserSide.send('Performance.getMetrics');
    return (metrics.find(({name}) => name === 'TaskDuration')?.value ?? 0) * 1000;
  });
  // A tab of its own: the first would open the ledger where it was left.
  const counted = await context.newPage();
  await counted.addInitScript(countRedraws, 'avatarBackgroundColor');
  const rows = await measurePages(counted, backend, async () => (await readRedraws(counted)).rows);

  await context.browser()?.close();
  await server.stop();
  site.close();
  return [
    {
      what: 'ledger: page 2, page 100',
      unit: 'ms',
      small: Math.min(...times.early),
      large: Math.min(...times.late),
      ratioAtMost: 1.5,
    },
    {what: 'ledger: rows drawn for page 100', unit: '', value: Math.max(...rows.late), atMost: PAGE_SIZE},
  ];
}

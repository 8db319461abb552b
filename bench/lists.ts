import type {BackendControls} from '../backend/server.ts';
import type {Figure} from './figures.ts';
import {openPhonePage, SLOWER, type PhonePage} from './phonePage.ts';
import {mountedRows, scrollOn, timePress} from './pageTools.ts';

const OPENINGS = 5;
/** Ends in the middle of the short list, so that as many rows can lie around the screen as in the long one. */
const SCROLLED = 4_800;

const nameOf = (place: number) => `Ventile ${place} GmbH`;

/** A customer book in which the last company matches best. */
function addCompanies({state}: BackendControls, count: number): void {
  const user_id = state.users.all()[0]!.user_id;
  for (let place = 1; place <= count; place++) {
    state.companies.insert({
      user_id,
      display_name: nameOf(place),
      domain: `ventile-${place}.example`,
      priority: place === count ? 'p1' : 'p2',
      industry: '水处理与市政供水',
      employees: '51-200',
      country_code: 'de',
    });
  }
}

/** Starts the app anew and opens the book, which the app has read by then, for the first time. */
async function timeOpening({page, backend, slowDown}: PhonePage, count: number): Promise<number> {
  const since = backend.requests.length;
  await page.reload();
  await page.getByRole('button', {name: '返回'}).click();
  const lastPage = String(Math.ceil(count / 50));
  const isLast = (path: string, query: Record<string, string>) =>
    path === '/prospect/companies' && query.page === lastPage;
  await backend.waitForRequest(({path, query}) => isLast(path, query), {since});
  await page.waitForTimeout(1000);

  await slowDown(SLOWER);
  const ms = await timePress(page, page.getByRole('tab', {name: '潜客'}), nameOf(count));
  await slowDown(1);
  return ms;
}

async function measureScrolling({page, work}: PhonePage): Promise<{ms: number; rows: number}> {
  // The load that the opening began.
  await page.waitForTimeout(5000);
  const before = await work();
  await scrollOn(page, SCROLLED);
  return {ms: (await work()).all - before.all, rows: await mountedRows(page)};
}

/** The customer book with few and with many companies, opened on a processor four times slower. */
export async function measure(): Promise<Figure[]> {
  const [few, many] = [50, 5_000];
  const short = await openPhonePage({fill: backend => addCompanies(backend, few)});
  const long = await openPhonePage({fill: backend => addCompanies(backend, many)});
  const opening = {small: Infinity, large: Infinity};
  for (let round = 0; round < OPENINGS; round++) {
    opening.small = Math.min(opening.small, await timeOpening(short, few));
    opening.large = Math.min(opening.large, await timeOpening(long, many));
  }
  const [small, large] = [await measureScrolling(short), await measureScrolling(long)];
  await short.close();
  await long.close();
  return [
    {what: 'Opening a book of 50 and 5,000 companies', unit: 'ms', ...opening, ratioAtMost: 1.3},
    {what: 'Scrolling through it', unit: 'ms', small: small.ms, large: large.ms, ratioAtMost: 1.3},
    {what: 'Rows mounted there', unit: '', small: small.rows, large: large.rows, ratioAtMost: 1},
  ];
}

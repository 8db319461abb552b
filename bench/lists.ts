import type {BackendControls, SeenRequest} from '../backend/server.ts';
import type {Figure} from './figures.ts';
import {openPhonePage, type PhonePage} from './phonePage.ts';
import {mountedRows, scrollOn, scrollToTop, timePress} from './pageTools.ts';

const ROUNDS = 5;
const UNMEASURED = {opening: Infinity, ms: Infinity, rows: 0};
/** Ends in the middle of the short list, so that as many rows can lie around the screen as in the long one. */
const SCROLLED = 4_800;

const SCROLLED_WIDE = 1_800;

const nameOf = (place: number) => `Ventile ${place} GmbH`;

/** A customer book in which the last company matches best. */
export function addCompanies({state}: BackendControls, count: number): void {
  const user_id = state.demoUser.user_id;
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

const isPage =
  (number: number) =>
  ({path, query}: SeenRequest): boolean =>
    path === '/prospect/companies' && query.page === String(number);
const lastPageOf = (count: number) => Math.ceil(count / 50);

/** Waits until the app has asked for that page of the book once more since that request, and has it. */
async function untilRead({page, backend}: PhonePage, number: number, since: number): Promise<void> {
  await backend.waitForRequest(isPage(number), {since, timeoutMs: 60_000});
  await page.waitForTimeout(1000);
}

/** Starts the app anew and opens the book, of which it holds the first page by then. The rest follows. */
async function measureOpening(phone: PhonePage, count: number, isWide: boolean): Promise<number> {
  const {page, backend, work} = phone;
  const start = backend.requests.length;
  await page.goto(isWide ? '/chat' : '/');
  if (!isWide) await page.getByRole('button', {name: '返回'}).click();
  await untilRead(phone, 1, start);

  const opening = backend.requests.length;
  const before = await work();
  await timePress(
    page,
    isWide ? page.getByText('潜客', {exact: true}) : page.getByRole('tab', {name: '潜客'}),
    nameOf(count),
  );
  const after = await work();
  await untilRead(phone, lastPageOf(count), opening);
  return after.all - before.all;
}

async function measureScrolling(
  {page, work}: PhonePage,
  isWide: boolean,
): Promise<{ms: number; rows: number}> {
  await scrollToTop(page);
  const before = await work();
  await scrollOn(page, isWide ? SCROLLED_WIDE : SCROLLED);
  return {ms: (await work()).all - before.all, rows: await mountedRows(page)};
}

/** The customer book with few and with many companies, on the phone and in a wide window. */
export const measure = async (): Promise<Figure[]> => [
  ...(await measureBook(false)),
  ...(await measureBook(true)),
];

async function measureBook(isWide: boolean): Promise<Figure[]> {
  const [few, many] = [50, 5_000];
  const short = await openPhonePage({fill: backend => addCompanies(backend, few), isWide});
  const long = await openPhonePage({fill: backend => addCompanies(backend, many), isWide});
  const [small, large] = [{...UNMEASURED}, {...UNMEASURED}];
  for (let round = 0; round < ROUNDS; round++) {
    for (const [best, book, count] of [
      [small, short, few],
      [large, long, many],
    ] as const) {
      best.opening = Math.min(best.opening, await measureOpening(book, count, isWide));
      const {ms, rows} = await measureScrolling(book, isWide);
      Object.assign(best, {ms: Math.min(best.ms, ms), rows});
    }
  }
  await short.close();
  await long.close();
  return [
    {
      what: `Opening a ${isWide ? 'wide ' : ''}book of 50 and 5,000 companies`,
      unit: 'ms',
      small: small.opening,
      large: large.opening,
      ratioAtMost: 1.3,
    },
    {what: 'Scrolling through it', unit: 'ms', small: small.ms, large: large.ms, ratioAtMost: 1.3},
    {what: 'Rows mounted there', unit: '', small: small.rows, large: large.rows, ratioAtMost: 1},
  ];
}

import {rowsOf, type Reader} from '@/core/readers';
import type {ApiResult} from '@/core/request/types';

/** The rest of a long list is read with so many requests side by side. */
const MOST_AT_ONCE = 4;

export interface ListPage<Row> {
  data?: Row[];
  total?: number;
  pageSize?: number;
}

/** How one of the server's long lists is asked for. */
export interface PageSource<Row> {
  /** Asks for one page; `filter` is what the load started with. */
  readPage(page: number, filter: string): Promise<ApiResult<ListPage<Row>>>;
  readRow: Reader<Row>;
}

interface Page<Row> {
  rows: Row[];
  total: number | undefined;
  pages: number;
}

export interface Failure {
  noAnswer: boolean;
}

/** A row that moved while the pages were read comes twice. */
export function joinPages<Row extends {id: number}>(pages: readonly (readonly Row[])[]): Row[] {
  const rows = new Map<number, Row>();
  for (const page of pages) for (const row of page) if (!rows.has(row.id)) rows.set(row.id, row);
  return [...rows.values()];
}

export async function readPage<Row>(
  source: PageSource<Row>,
  page: number,
  filter: string,
): Promise<Page<Row> | Failure> {
  const {status, data, noAnswer = false} = await source.readPage(page, filter);
  if (status !== 200 || !data) return {noAnswer};
  const {total, pageSize} = data;
  return {
    rows: rowsOf(source.readRow, data.data),
    total,
    pages: total !== undefined && pageSize ? Math.ceil(total / pageSize) : 1,
  };
}

/** Reads the pages behind the first one. Gives them all, or what kept it from doing so. */
export async function readRest<Row extends {id: number}>(
  source: PageSource<Row>,
  first: Page<Row>,
  filter: string,
  isWanted: () => boolean,
  onProgress: (pages: Row[][]) => void,
): Promise<{pages: Row[][]; hasMoved: boolean; failure?: Failure}> {
  const pages: Row[][] = [first.rows];
  let hasMoved = false;
  let failure: Failure | undefined;
  let next = 2;
  // Each step shows twice as many rows as the one before, so that the work does not grow with the square.
  let shownPages = 1;

  async function readOn(): Promise<void> {
    while (next <= first.pages && !failure && isWanted()) {
      const number = next++;
      const page = await readPage(source, number, filter);
      if ('noAnswer' in page) {
        failure = page;
        return;
      }
      pages[number - 1] = page.rows;
      hasMoved ||= page.total !== first.total;
      let complete = shownPages;
      while (pages[complete]) complete += 1;
      if (complete < shownPages * 2 || complete === first.pages || !isWanted()) continue;
      shownPages = complete;
      onProgress(pages.slice(0, complete));
    }
  }
  await Promise.all(Array.from({length: MOST_AT_ONCE}, readOn));
  const all = pages.filter(Boolean);
  hasMoved ||= joinPages(all).length < all.reduce((sum, rows) => sum + rows.length, 0);
  return {pages: all, hasMoved, failure};
}

import {rowsOf, type Reader} from '@/core/readers';
import type {Retries} from '@/core/request/retries';
import type {ApiResult} from '@/core/request/types';

export interface ListPage<Row> {
  data?: Row[];
  total?: number;
  pageSize?: number;
}

interface ListSource<Row> {
  /** Heads the log line of a load that broke off over an unreadable answer. */
  failure: string;
  /** Asks for one page; `filter` is what the load started with. */
  readPage(page: number, filter: string): Promise<ApiResult<ListPage<Row>>>;
  readRow: Reader<Row>;
  /** Asks again for a list that went unanswered. */
  retries: Retries;
  /** Who asks, and for which rows. An answer to another question than the present one is dropped. */
  question(): {accessToken: string | undefined; filter: string};
  held(): readonly Row[];
  show(rows: Row[]): void;
  /** `hasFailed` tells of an ended load that not every page could be read. */
  setLoading(isLoading: boolean, hasFailed?: boolean): void;
  /** How often the held rows were changed here: what was read before a change may not know of it. */
  changes?(): number;
  /** Shows the pages of a first load as they arrive instead of all at the end. */
  fillsPageByPage?: boolean;
}

/** Makes the operation that reloads a whole list, page after page. */
export function createListLoader<Row>(source: ListSource<Row>): () => Promise<void> {
  let started = 0;
  let shown = 0;
  let shownFilter: string | undefined;

  return async function loadList(isRetry = false) {
    const {accessToken, filter} = source.question();
    if (!accessToken) return;

    const number = ++started;
    const isWanted = () => {
      const now = source.question();
      // An older load that ends last must not bring back what a newer one replaced.
      return number >= shown && now.accessToken === accessToken && now.filter === filter;
    };
    const show = (rows: Row[]) => {
      shown = number;
      shownFilter = filter;
      source.show(rows);
    };

    const changes = source.changes?.();
    const isOvertaken = () => source.changes?.() !== changes;

    const startedEmpty = source.held().length === 0;
    const rows: Row[] = [];
    let isComplete = true;
    let isStale = false;
    let wentUnanswered = false;
    // What the app does by itself covers no screen.
    if (!isRetry) source.setLoading(true);
    try {
      // The rest of a list that nobody wants any more is not asked for: it would go out in the next user's name.
      for (let page = 1, pages = 1; page <= pages && isWanted(); page += 1) {
        const {status, data, noAnswer} = await source.readPage(page, filter);
        if (status !== 200 || !data) {
          isComplete = false;
          wentUnanswered = noAnswer === true;
          break;
        }
        for (const row of rowsOf(source.readRow, data.data)) rows.push(row);
        if (data.total !== undefined && data.pageSize) pages = Math.ceil(data.total / data.pageSize);
        const isPart = page < pages;
        if (isPart && source.fillsPageByPage && startedEmpty && isWanted() && !isOvertaken()) show([...rows]);
      }
      // Rows on screen outlive a failed reload, unless they answer another filter.
      const keepsHeld = !isComplete && source.held().length > 0 && shownFilter === filter;
      isStale = isComplete && isOvertaken();
      if (!keepsHeld && !isStale && isWanted()) show(rows);
    } catch (failure) {
      isComplete = false;
      console.error(source.failure, failure);
    }
    // Older loads may still run, even for a former user, but nothing waits for them any more.
    if (number !== started) return;
    source.setLoading(false, !isComplete);
    source.retries.note(source.failure, wentUnanswered && isWanted(), () => loadList(true));
    if (isStale) await loadList();
  };
}

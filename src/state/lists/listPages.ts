import type {ClientResult, PagedList} from '@/api/results';
import {rowsOf, type Reader} from '@/core/readers';
import type {ApiResult} from '@/core/request/types';

export interface ListPage<Row> {
  items: Row[];
  /** How many rows came, with those that nobody can read. */
  sent?: number;
  /** How many the whole list has. */
  total?: number;
  /**
   * Where the server does not count them: whether there may be others. Each page then begins with the last row of the
   * one before, which tells that none was passed over.
   */
  hasMore?: boolean;
}

/** What became of the question for one page. */
export interface PageAnswer<Row> {
  data?: ListPage<Row>;
  noAnswer?: boolean;
  error?: string;
}

export type Key = string | number;

/** For the endpoints whose rows stand under "data". */
export async function pageOf<Row>(
  request: Promise<ApiResult<{data?: unknown; total?: number}>>,
  readRow: Reader<Row>,
): Promise<PageAnswer<Row>> {
  const {status, data: body, noAnswer, error} = await request;
  if (status !== 200 || !body) return {noAnswer, error};
  const {data, total} = body;
  return {data: {items: rowsOf(readRow, data), sent: Array.isArray(data) ? data.length : 0, total}};
}

/** For the client functions that give a paged list. Of its rows only some may belong to this one. */
export async function pageOfResult<Row>(
  request: Promise<ClientResult<PagedList<Row>>>,
  isWanted: (row: Row) => boolean = () => true,
): Promise<PageAnswer<Row>> {
  const {data: page, noAnswer, error} = await request;
  if (!page) return {noAnswer, error};
  const {data, total} = page;
  return {data: {items: data.filter(isWanted), sent: data.length, total}};
}

export const sentCount = <Row>(pages: readonly ListPage<Row>[]): number =>
  pages.reduce((sum, {items, sent = items.length}) => sum + sent, 0);

/** A row that moved while the pages were read comes twice. */
export function joinRows<Row>(parts: readonly (readonly Row[])[], keyOf: (row: Row) => Key): Row[] {
  const rows = new Map<Key, Row>();
  for (const part of parts) for (const row of part) if (!rows.has(keyOf(row))) rows.set(keyOf(row), row);
  return [...rows.values()];
}

/** How held rows lie in the server's list. */
export interface Place {
  /** How many it counts among them that nobody can read. Unknown where a row may be missing between them. */
  unseen?: number;
  /** How many stand behind them. */
  behind: number;
}

/**
 * Joins pages that follow each other, and tells what became of the list while they were read:
 * - steady: it stayed as it was.
 * - grown: new rows at its top pushed as many others into the next page, so that they came twice.
 * - torn: rows moved up or went, and one may be missing between these.
 *
 * `reach` is where the last page ends; `shared`, how many rows two pages have in common by their places alone.
 */
export function joinPages<Row>(
  pages: readonly ListPage<Row>[],
  keyOf: (row: Row) => Key,
  reach: number,
  shared = pages[0]?.total === undefined ? 1 : 0,
) {
  const rows = new Map<Key, Row>();
  let meanwhile: 'steady' | 'grown' | 'torn' = 'steady';
  let unread = 0;
  for (const [at, {items, total, sent = items.length}] of pages.entries()) {
    const isLinked = total !== undefined || (items.length > 0 && rows.has(keyOf(items[0]!)));
    const before = rows.size;
    for (const row of items) if (!rows.has(keyOf(row))) rows.set(keyOf(row), row);
    unread += sent - items.length;
    if (at === 0) continue;
    const pushed = before + items.length - rows.size - shared;
    const grown = total === undefined ? pushed : total - pages[at - 1]!.total!;
    // Of rows that nobody can read it doesn't show whether they came twice.
    const isPlain = grown === 0 || sent === items.length;
    if (!isLinked || !isPlain || pushed !== grown || grown < 0) meanwhile = 'torn';
    else if (grown > 0 && meanwhile === 'steady') meanwhile = 'grown';
  }
  const [first, last] = [pages[0]!, pages.at(-1)!];
  const left = last.total === undefined ? (last.hasMore ? Infinity : 0) : last.total - reach;
  const behind = sentCount([last]) > 0 ? Math.max(0, left) : 0;
  const unseen = first.total === undefined ? unread : Math.max(0, first.total - behind - rows.size);
  const place: Place = {behind, unseen: meanwhile === 'torn' ? undefined : unseen};
  return {rows: [...rows.values()], meanwhile, place};
}

/** Goes on behind the top of a list with the rows held from before; nothing where the two share none. */
export function continueWith<Row>(
  top: readonly Row[],
  held: readonly Row[],
  keyOf: (row: Row) => Key,
): Row[] | undefined {
  const places = new Map(held.map((row, place) => [keyOf(row), place]));
  const at = top.findLastIndex(row => places.has(keyOf(row)));
  if (at < 0) return undefined;
  const place = places.get(keyOf(top[at]!))!;
  // One that stands alone may itself have moved up, past others that are still there.
  if (place > 0 && (at === 0 || places.get(keyOf(top[at - 1]!)) !== place - 1)) return undefined;
  return joinRows([top, held.slice(place + 1)], keyOf);
}

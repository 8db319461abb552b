import type {ClientResult, PagedList} from '@/api/results';
import {rowsOf, type Reader} from '@/core/readers';
import type {ApiResult} from '@/core/request/types';

export interface ListPage<Row> {
  items: Row[];
  /** How many rows came, with those that nobody can read. */
  sent?: number;
  /** How many the whole list has. */
  total?: number;
  /** Where the server does not count them: whether there may be others. */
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

/** Goes on behind the top of a list with the rows held from before; nothing where the two share none. */
export function continueWith<Row>(
  top: readonly Row[],
  held: readonly Row[],
  keyOf: (row: Row) => Key,
): Row[] | undefined {
  const places = new Map(held.map((row, place) => [keyOf(row), place]));
  const last = top.findLast(row => places.has(keyOf(row)));
  return last && joinRows([top, held.slice(places.get(keyOf(last))! + 1)], keyOf);
}

import type {PointsFlow, PointsFlowPage} from '@/api/credits';

export const LEDGER_PAGE_SIZE = 100;

/** Nothing for an entry that has neither of its two numbers. */
export const keyOfFlow = (entry: PointsFlow | undefined) => entry?.flow_no || entry?.id;

export interface Ledger {
  /** The newest entry first. Older ones are read when somebody looks for them. */
  creditDetail: PointsFlow[];
  hasOlderEntries: boolean;
}

/** Entries never change and new ones come on top, so two stretches that share one fit together there. */
function join(newer: PointsFlow[], older: PointsFlow[]): PointsFlow[] | undefined {
  const placeOf = new Map(older.map((entry, place) => [keyOfFlow(entry), place]));
  const last = newer.findLastIndex(entry => keyOfFlow(entry) && placeOf.has(keyOfFlow(entry)));
  if (last < 0) return undefined;
  // What stands behind the shared one in both has no number: its place tells that it is the same.
  return [...newer, ...older.slice(placeOf.get(keyOfFlow(newer[last]))! + newer.length - last)];
}

/** Puts the newest page before what is held, or in its place when more has happened since than a page holds. */
export function withNewest({creditDetail: held}: Ledger, {items, total}: PointsFlowPage): Ledger {
  const creditDetail = join(items, held) ?? items;
  return {creditDetail, hasOlderEntries: creditDetail.length < total};
}

/** The page on which the entries behind the held ones begin. New ones on top only push those further down. */
export const nextPageOf = ({creditDetail}: Ledger) => Math.floor(creditDetail.length / LEDGER_PAGE_SIZE) + 1;

export function withOlder({creditDetail: held}: Ledger, {items, total}: PointsFlowPage): Ledger {
  const creditDetail = join(held, items) ?? [...held, ...items];
  return {
    creditDetail,
    hasOlderEntries: items.length === LEDGER_PAGE_SIZE && creditDetail.length < total,
  };
}

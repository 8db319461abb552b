import {getPointsFlows, type PointsFlow, type PointsFlowPage} from '@/api/credits';
import type {LoadPhase} from '@/core/loadPhase';
import type {CreditAccess} from './creditAccess';

const LEDGER_PAGE_SIZE = 100;

/** Nothing for an entry that has neither of its two numbers. */
export const keyOfFlow = (entry: PointsFlow | undefined) => entry?.flow_no || entry?.id;

interface Ledger {
  /** The newest entry first. Older ones are read when somebody looks for them. */
  creditDetail: PointsFlow[];
  hasOlderEntries: boolean;
}

export interface LedgerMembers extends Ledger {
  ledgerPhase: LoadPhase;
  setCreditDetail(entries: PointsFlow[]): void;
  /** Reads the newest entries. */
  refreshCreditDetail(): Promise<void>;
  /** Reads the page behind those held; tells whether that worked. */
  readOlderEntries(): Promise<boolean>;
  getBizTypeName(type: number): string;
}

const BIZ_TYPE_NAMES: Readonly<Record<number, string>> = {
  1: '基础对话消耗',
  2: '腾道数据查询',
  3: '充值',
  5: '腾道数据查询',
  10: '搜索工具调用',
  11: '搜索工具调用',
  12: '搜索工具调用',
  13: '搜索工具调用',
  14: '搜索工具调用',
  15: '搜索工具调用',
};

/** Entries never change and new ones come on top, so two stretches that share one fit together there. */
function join(newer: PointsFlow[], older: PointsFlow[]): PointsFlow[] | undefined {
  const placeOf = new Map(older.map((entry, place) => [keyOfFlow(entry), place]));
  const last = newer.findLastIndex(entry => keyOfFlow(entry) && placeOf.has(keyOfFlow(entry)));
  if (last < 0) return undefined;
  // What stands behind the shared one in both has no number: its place tells that it is the same.
  return [...newer, ...older.slice(placeOf.get(keyOfFlow(newer[last]))! + newer.length - last)];
}

/** Puts the newest page before what is held, or in its place when more has happened since than a page holds. */
function withNewest({creditDetail: held}: Ledger, {items, total}: PointsFlowPage): Ledger {
  const creditDetail = join(items, held) ?? items;
  return {creditDetail, hasOlderEntries: creditDetail.length < total};
}

/** The page on which the entries behind the held ones begin. New ones on top only push those further down. */
const nextPageOf = ({creditDetail}: Ledger) => Math.floor(creditDetail.length / LEDGER_PAGE_SIZE) + 1;

function withOlder({creditDetail: held}: Ledger, {items, total}: PointsFlowPage): Ledger {
  const creditDetail = join(held, items) ?? [...held, ...items];
  return {
    creditDetail,
    hasOlderEntries: items.length === LEDGER_PAGE_SIZE && creditDetail.length < total,
  };
}

export const emptyLedger = () => ({
  ledgerPhase: 'unread' as LoadPhase,
  creditDetail: [],
  hasOlderEntries: false,
});

/** Where the user's points came from and went. */
export function createLedgerMembers({get, set, session, isSignedIn, ask}: CreditAccess): LedgerMembers {
  return {
    ...emptyLedger(),
    setCreditDetail: creditDetail => set({creditDetail, ledgerPhase: 'read'}),

    async refreshCreditDetail() {
      const page = await ask('ledger', asker => getPointsFlows(asker.userId, 1, LEDGER_PAGE_SIZE, asker));
      if (page) set({...withNewest(get(), page), ledgerPhase: 'read'});
    },

    async readOlderEntries() {
      const asker = session();
      if (!asker || !get().hasOlderEntries) return true;
      const {data} = await getPointsFlows(asker.userId, nextPageOf(get()), LEDGER_PAGE_SIZE, asker);
      if (data && isSignedIn(asker.userId)) set(withOlder(get(), data));
      return Boolean(data);
    },

    getBizTypeName: type => BIZ_TYPE_NAMES[type] ?? '',
  };
}

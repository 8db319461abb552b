import {getPointsFlows, type PointsFlow} from '@/api/credits';
import type {LoadPhase} from '@/core/loadPhase';
import {createListReader} from '@/state/lists/listReader';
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

export const emptyLedger = () => ({
  ledgerPhase: 'unread' as LoadPhase,
  creditDetail: [],
  hasOlderEntries: false,
});

/** Where the user's points came from and went. */
export function createLedgerMembers({get, set, session, questions}: CreditAccess): LedgerMembers {
  const list = createListReader<PointsFlow>({
    failure: 'refreshCreditDetail failed:',
    retries: questions,
    question: () => {
      const userId = session()?.userId;
      return userId === undefined ? undefined : {userId, filter: ''};
    },
    readPage: page => getPointsFlows(session()!.userId, page, LEDGER_PAGE_SIZE, session()),
    keyOf: entry => keyOfFlow(entry) || JSON.stringify(entry),
    get: () => ({rows: get().creditDetail, phase: get().ledgerPhase, hasMore: get().hasOlderEntries}),
    set: ({rows: creditDetail, phase: ledgerPhase, hasMore: hasOlderEntries = false}) =>
      set({creditDetail, ledgerPhase, hasOlderEntries}),
    isStepwise: true,
  });
  return {
    ...emptyLedger(),
    setCreditDetail: creditDetail => set({creditDetail, ledgerPhase: 'read'}),
    refreshCreditDetail: () => list.load(),
    readOlderEntries: async () => !get().hasOlderEntries || (await list.readFurther()),
    getBizTypeName: type => BIZ_TYPE_NAMES[type] ?? '',
  };
}

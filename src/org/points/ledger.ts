import {createStore} from 'zustand';
import type {ExportPointsDetailsQuery, PointsDetailsQuery} from '@/api/organization';
import type {OrgPointsDetailItem, OrgLedgerPage} from '@/api/organizationRecords';
import {createListReader, type ListState} from '@/state/lists/listReader';
import {keyOfMovement} from './pointsDetail';

const PAGE_SIZE = 20;

interface Ledger extends ListState<OrgPointsDetailItem> {
  /** The rows of the former filters stay while the first page is read. */
  loading: boolean;
}

/** An organisation's movements, read as far as somebody looks. */
export function createLedger(readPage: (query: PointsDetailsQuery) => Promise<OrgLedgerPage | null>) {
  let filters: ExportPointsDetailsQuery = {};
  const store = createStore<Ledger>(() => ({
    rows: [],
    phase: 'unread',
    total: undefined,
    hasMore: false,
    further: undefined,
    loading: true,
  }));
  const list = createListReader<OrgPointsDetailItem>({
    failure: 'Failed to read the ledger:',
    question: () => ({userId: '', filter: JSON.stringify(filters)}),
    readPage: async page => ({data: (await readPage({page, page_size: PAGE_SIZE, ...filters})) ?? undefined}),
    keyOf: keyOfMovement,
    get: store.getState,
    set: store.setState,
    setLoading: loading => store.setState({loading}),
    isStepwise: true,
    keepsFormer: true,
  });
  return {
    store,
    filter(next: ExportPointsDetailsQuery) {
      filters = next;
      void list.load();
    },
    readNews: () => list.refresh(),
    readFurther: list.readFurther,
    /** Asks again for what has failed. */
    retry: (): Promise<unknown> => (store.getState().further ? list.readFurther() : list.load()),
  };
}

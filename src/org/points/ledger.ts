import {createStore} from 'zustand';
import type {ExportPointsDetailsQuery, PointsDetailsQuery} from '@/api/organization';
import type {OrgPointsDetailItem, OrgLedgerPage} from '@/api/organizationRecords';
import type {LoadPhase} from '@/core/loadPhase';
import {keyOfMovement} from './pointsDetail';

const PAGE_SIZE = 20;

export interface Ledger {
  rows: OrgPointsDetailItem[];
  /** How many movements fit the filters. */
  total: number;
  hasMore: boolean;
  /** The first page is being read; the rows of the former filters stay meanwhile. */
  loading: boolean;
  loadingMore: boolean;
  /** Of the page that was asked for last. */
  phase: LoadPhase;
  /** Starts again at the first page. */
  filter(filters: ExportPointsDetailsQuery): void;
  loadMore(): void;
  /** Looks for new movements. The rows that are held stay under them. */
  readNews(): Promise<void>;
  /** Asks again for the page that has failed. */
  retry(): Promise<void>;
}

/** An organisation's movements, read page by page and one page at a time. */
export function createLedger(readPage: (query: PointsDetailsQuery) => Promise<OrgLedgerPage | null>) {
  let filters: ExportPointsDetailsQuery = {};
  let isReading = false;
  let held = {page: 0, received: 0, keys: new Set<string>()};

  function take(page: number, {items, total}: OrgLedgerPage) {
    if (page === 1) held = {page, received: 0, keys: new Set()};
    // A new movement pushes the others on, so that a page repeats the end of the one before.
    const fresh = items.filter(item => !held.keys.has(keyOfMovement(item)));
    for (const item of fresh) held.keys.add(keyOfMovement(item));
    held = {...held, page, received: held.received + items.length};
    return {
      rows: page === 1 ? fresh : [...store.getState().rows, ...fresh],
      total,
      hasMore: items.length > 0 && held.received < total,
    };
  }

  async function read(page: number): Promise<void> {
    const asked = filters;
    isReading = true;
    const answer = await readPage({page, page_size: PAGE_SIZE, ...asked});
    if (asked !== filters) return read(1);
    isReading = false;
    // A further page that fails is not the ledger's end: it is asked for again.
    const outcome = answer || page === 1 ? take(page, answer ?? {items: [], total: 0}) : {};
    if (!answer && page === 1) held.page = 0;
    store.setState({...outcome, loading: false, loadingMore: false, phase: answer ? 'read' : 'failed'});
  }

  async function readNews(): Promise<void> {
    if (isReading || held.page === 0) return;
    const asked = filters;
    const answer = await readPage({page: 1, page_size: PAGE_SIZE, ...asked});
    if (!answer || asked !== filters) return;
    const fresh = answer.items.filter(item => !held.keys.has(keyOfMovement(item)));
    if (fresh.length === answer.items.length) {
      // More may have come than fit a page, and between them and the held ones some would be missing.
      if (!isReading) store.setState(take(1, answer));
      return;
    }
    for (const item of fresh) held.keys.add(keyOfMovement(item));
    held.received += fresh.length;
    const {rows} = store.getState();
    store.setState({total: answer.total, ...(fresh.length > 0 && {rows: [...fresh, ...rows]})});
  }

  const store = createStore<Ledger>((set, get) => ({
    rows: [],
    total: 0,
    hasMore: false,
    loading: true,
    loadingMore: false,
    phase: 'unread',

    filter(next) {
      filters = next;
      set({loading: true, loadingMore: false, phase: 'unread'});
      if (!isReading) void read(1);
    },

    loadMore() {
      if (isReading || !get().hasMore) return;
      set({loadingMore: true});
      void read(held.page + 1);
    },

    readNews,

    retry: () => (isReading ? Promise.resolve() : read(held.page + 1)),
  }));
  return store;
}

import {createStore, type StoreApi} from 'zustand';
import {
  batchBindProspectCompanyTags,
  exportProspectCompanies,
  getProspectTags,
  markProspectCompanyAsRead,
} from '@/api/prospects';
import type {DownloadedFile} from '@/api/results';
import {createAnswerOrder} from '@/core/answerOrder';
import {
  CUSTOMER_ADMIN_FILTERS_CHANGED,
  CUSTOMER_REFRESH_COMPANIES_EVENT,
  CUSTOMER_REFRESH_COMPANY_BASIC_EVENT,
} from '@/core/constants';
import {onCrossPlatformEvent} from '@/core/eventBus';
import {pause} from '@/core/pause';
import {createRetries} from '@/core/request/retries';
import type {AuthData} from '@/core/session/types';
import {singleRun} from '@/core/singleRun';
import {saveFileFromArrayBuffer} from '@/ui/saveFileCrossPlatform';
import {DEFAULT_COMPANY_LIST_SORT_MODE} from './companySorting';
import {createCompanyRecords} from './companyRecords';
import {createSharedRuns, SHARED_FOR_MS} from './sharedRuns';
import type {CustomerContextValue, ProspectCompany, ProspectTag} from './types';

interface Surroundings {
  session: AuthData | null;
  /** A platform administrator looks at other users' companies and changes nothing. */
  isAdmin: boolean;
  /** One screen at a time, as on the phone. */
  isCompact: boolean;
}

export interface CustomerStore {
  store: StoreApi<CustomerContextValue>;
  /** Tells the store what is around it now; a new session starts its records. */
  follow(now: Surroundings): void;
  /** Listens to the app's events until the returned function is called. */
  listen(): () => void;
}

/** Above this many companies one load of the list is cheaper than a request for each. */
const MOST_SINGLE_RELOADS = 50;
const NEWS_PAUSE_MS = 2000;
/** While news keep coming closer than this, the next load waits for their end, but only so long. */
const NEWS_GAP_MS = 500;
const LONGEST_NEWS_PAUSE_MS = 6000;
const EXPORT_NAME = 'prospect-companies.xlsx';
/** An export names its companies in the address, and no server takes one of any length. */
const MOST_IN_ONE_EXPORT = 2000;

/** "客户.xlsx" becomes "客户-1.xlsx". */
const numberedName = (name: string, number: number) => name.replace(/(\.[^.]*)?$/, `-${number}$1`);

/** What a user who has just signed in finds. The sort mode is the phone's, not the account's. */
const emptyBook = () =>
  ({
    companies: [],
    tags: [],
    selectedCompanyIds: [],
    selectedCount: 0,
    allVisibleSelected: false,
    selectedCompanyId: null,
    selectedChatCard: null,
    companyDetailChatId: null,
  }) satisfies Partial<CustomerContextValue>;

/** Keeps the companies that the assistant found for the user. */
export function createCustomerStore(): CustomerStore {
  let around: Surroundings = {session: null, isAdmin: false, isCompact: true};
  let lastUserId: string | undefined;
  let selected = new Set<number>();

  const areAllSelected = (companies: ProspectCompany[]) =>
    companies.length > 0 && companies.every(({id}) => selected.has(id));

  const isSignedIn = () => Boolean(around.session?.accessToken);

  const retries = createRetries();
  const shareMark = createSharedRuns<boolean>();
  const shareTags = createSharedRuns<ProspectTag[]>(SHARED_FOR_MS);
  const tagOrder = createAnswerOrder();
  /** A load that began before an edit is not shared with who asks after it. */
  let tagEdits = 0;
  let lastNewsAt = 0;

  const store = createStore<CustomerContextValue>((set, get) => {
    function select(selectedCompanyIds: number[]) {
      selected = new Set(selectedCompanyIds);
      set({
        selectedCompanyIds,
        selectedCount: selectedCompanyIds.length,
        allVisibleSelected: areAllSelected(get().companies),
      });
    }

    return {
      ...emptyBook(),
      isOpeningBook: false,

      setCompanies(update) {
        records.change(typeof update === 'function' ? update(get().companies) : update);
      },
      refreshCompanies: params => records.refresh(params),

      refreshSpecificCompany: companyId => records.read(companyId),

      setTags(update) {
        tagEdits += 1;
        tagOrder.show(tagOrder.ask());
        set({tags: typeof update === 'function' ? update(get().tags) : update});
      },
      refreshTags: () =>
        shareTags(`${lastUserId} ${tagEdits}`, async () => {
          const question = {user: lastUserId, number: tagOrder.ask()};
          const {success, data, error, noAnswer} = await getProspectTags();
          retries.note('tags', noAnswer && isSignedIn(), get().refreshTags);
          if (!success || !data) console.warn('refreshTags failed:', error);
          else if (question.user === lastUserId && !tagOrder.isOutdated(question.number)) {
            tagOrder.show(question.number);
            set({tags: data});
          }
          return get().tags;
        }),

      async batchAddTagsToCompanies(companyIds, tagIds) {
        if (companyIds.length === 0 || tagIds.length === 0 || around.isAdmin) return false;
        const {success, error} = await batchBindProspectCompanyTags({
          company_basic_ids: companyIds,
          company_tag_ids: tagIds,
        });
        if (!success) {
          console.warn('batchAddTagsToCompanies failed:', error);
          return false;
        }
        if (companyIds.length > MOST_SINGLE_RELOADS) await records.refreshForNews();
        else await Promise.all(companyIds.map(records.readForNews));
        return true;
      },

      async exportSelectedCompanies(companyIds) {
        if (companyIds.length === 0) return false;
        // All files are fetched before the first is handed over: some of them would pass for the whole.
        const files: DownloadedFile[] = [];
        for (let start = 0; start < companyIds.length; start += MOST_IN_ONE_EXPORT) {
          const ids = companyIds.slice(start, start + MOST_IN_ONE_EXPORT);
          const {success, data, error} = await exportProspectCompanies(ids);
          if (!success || !data) {
            console.warn('exportSelectedCompanies failed:', error);
            return false;
          }
          files.push(data);
        }
        for (const [position, {filename = EXPORT_NAME, contentType, data}] of files.entries()) {
          await saveFileFromArrayBuffer({
            filename: files.length > 1 ? numberedName(filename, position + 1) : filename,
            mimeType: contentType,
            arrayBuffer: data,
          });
        }
        return true;
      },

      async markCompanyAsRead(companyId) {
        if (around.isAdmin) return false;
        if (get().companies.find(({id}) => id === companyId)?.is_read === true) return true;
        const asker = lastUserId;
        return shareMark(`${asker} ${companyId}`, async () => {
          const {success, error} = await markProspectCompanyAsRead(companyId);
          if (!success) {
            console.warn('markCompanyAsRead failed:', error);
            return false;
          }
          if (asker === lastUserId) {
            get().setCompanies(companies =>
              companies.map(company => (company.id === companyId ? {...company, is_read: true} : company)),
            );
          }
          return true;
        });
      },

      clearSelectedCompanies() {
        if (selected.size > 0) select([]);
      },
      toggleCompanySelected(companyId) {
        const ids = get().selectedCompanyIds;
        select(selected.has(companyId) ? ids.filter(id => id !== companyId) : [...ids, companyId]);
      },
      toggleSelectAll(companyIds) {
        const group = companyIds?.length ? companyIds : get().companies.map(({id}) => id);
        if (group.length === 0) return;
        const ids = get().selectedCompanyIds;
        if (group.every(id => selected.has(id))) {
          const leaving = new Set(group);
          select(ids.filter(id => !leaving.has(id)));
        } else select([...new Set([...ids, ...group])]);
      },
      isCompanySelected: companyId => selected.has(companyId),

      setSelectedCompanyId: selectedCompanyId => set({selectedCompanyId}),
      setSelectedChatCard: selectedChatCard => set({selectedChatCard}),
      setCompanyDetailChatId: companyDetailChatId => set({companyDetailChatId}),
      openCompanyDetailFromChat: (selectedCompanyId, companyDetailChatId) =>
        set({selectedCompanyId, companyDetailChatId}),

      companyListSortMode: DEFAULT_COMPANY_LIST_SORT_MODE,
      setCompanyListSortMode: companyListSortMode => set({companyListSortMode}),
    };
  });

  const records = createCompanyRecords(
    {
      get: () => store.getState().companies,
      set: companies => store.setState({companies, allVisibleSelected: areAllSelected(companies)}),
    },
    retries,
  );

  // On one screen at a time the detail page shows whatever company is selected, so it is read anew here.
  store.subscribe(({selectedCompanyId, refreshSpecificCompany}, before) => {
    if (!around.isCompact || selectedCompanyId === before.selectedCompanyId) return;
    if (selectedCompanyId !== null && selectedCompanyId > 0) void refreshSpecificCompany(selectedCompanyId);
  });

  async function openBook(userId: string) {
    store.setState({isOpeningBook: true});
    await records.refresh();
    if (userId === lastUserId) store.setState({isOpeningBook: false});
  }

  /** Answers bring news in quick succession: what comes during a load or the pause after it shares the next one. */
  const loadAndPause = singleRun(async () => {
    if (isSignedIn()) await records.refreshForNews();
    await pause(NEWS_PAUSE_MS);
    for (let ms = NEWS_PAUSE_MS; ms < LONGEST_NEWS_PAUSE_MS; ms += NEWS_GAP_MS) {
      if (Date.now() - lastNewsAt >= NEWS_GAP_MS) break;
      await pause(NEWS_GAP_MS);
    }
  });
  function loadNews() {
    lastNewsAt = Date.now();
    return loadAndPause();
  }

  return {
    store,

    follow(now) {
      const {session} = around;
      around = now;
      if (now.session === session) return;
      retries.stop();
      if (!now.session) return;
      const {userId} = now.session;
      if (lastUserId !== undefined && lastUserId !== userId) {
        records.forget();
        selected = new Set();
        store.setState(emptyBook());
      }
      lastUserId = userId;
      void openBook(userId);
      void store.getState().refreshTags();
    },

    listen() {
      const stops = [
        onCrossPlatformEvent(CUSTOMER_ADMIN_FILTERS_CHANGED, filter => {
          if (!isSignedIn()) return;
          records.setAdminFilter(filter);
          void store.getState().refreshCompanies();
        }),
        onCrossPlatformEvent(CUSTOMER_REFRESH_COMPANIES_EVENT, () => void loadNews()),
        onCrossPlatformEvent(CUSTOMER_REFRESH_COMPANY_BASIC_EVENT, ({id}) => {
          void records.readForNews(Number(id));
        }),
      ];
      return () => [retries.stop, ...stops].forEach(stop => stop());
    },
  };
}

import {createStore, type StoreApi} from 'zustand';
import {batchBindProspectCompanyTags, getProspectTags, markProspectCompanyAsRead} from '@/api/prospects';
import {settled} from '@/api/settled';
import {phaseAfterFailure} from '@/core/loadPhase';
import {onlyNews} from '@/core/onlyNews';
import {
  CUSTOMER_ADMIN_FILTERS_CHANGED,
  CUSTOMER_REFRESH_COMPANIES_EVENT,
  CUSTOMER_REFRESH_COMPANY_BASIC_EVENT,
} from '@/core/constants';
import {onCrossPlatformEvent} from '@/core/eventBus';
import {refusalText} from '@/core/request/failureText';
import {createQuestions} from '@/core/questions';
import {hasSameRows} from '@/core/sameValue';
import type {AuthData} from '@/core/session/types';
import {showToast} from '@/core/toast';
import {keepFresh} from '@/state/freshness/freshness';
import {GOOD_FOR_MS} from '@/state/lists/listReader';
import {askedSelections} from './askedSelections';
import {DEFAULT_COMPANY_LIST_SORT_MODE} from './companySorting';
import {createCompanyBook} from './companyBook';
import {exportCompanies} from './exportCompanies';
import {gatherNews} from './gatherNews';
import {createSharedRuns, SHARED_FOR_MS} from './sharedRuns';
import type {CustomerContextValue, ProspectCompany, ProspectTag} from './types';

/** Of more companies than these the book's pages tell with fewer requests. */
const MOST_READ_SINGLY = 50;

interface Surroundings {
  session: AuthData | null;
  /** A platform administrator looks at other users' companies and changes nothing. */
  isAdmin: boolean;
  /** He is sent the companies of his whole team. Undefined until that is known. */
  isTeamAdmin?: boolean;
  /** One screen at a time, as on the phone. */
  isCompact: boolean;
  /** The prospect list that a chat has, as far as it is known. */
  listOfChat(chatId: number | string): number | null | undefined;
}

export interface CustomerStore {
  store: StoreApi<CustomerContextValue>;
  /** Tells the store what is around it now; a new session starts its book. */
  follow(now: Surroundings): void;
  /** Listens to the app's events until the returned function is called. */
  listen(): () => void;
}

/** What is bound already stays as it is. */
function withTags(company: ProspectCompany, added: readonly ProspectTag[]): ProspectCompany {
  const tags = company.tags ?? [];
  const missing = added.filter(({id}) => !tags.some(tag => tag.id === id));
  return missing.length > 0 ? {...company, tags: [...tags, ...missing]} : company;
}

const unreadCompanies = () =>
  ({
    companies: [],
    companiesPhase: 'unread',
    wholeBookPhase: 'unread',
    companiesTotal: undefined,
    chatCardPhases: {},
    missingPhases: {},
  }) satisfies Partial<CustomerContextValue>;

/** What a user who has just signed in finds. The sort mode is the phone's, not the account's. */
const emptyBook = () =>
  ({
    ...unreadCompanies(),
    tags: [],
    tagsPhase: 'unread',
    selectedCompanyIds: [],
    selectedCount: 0,
    allVisibleSelected: false,
    selectedCompanyId: null,
    selectedChatCard: null,
    companyDetailChatId: null,
  }) satisfies Partial<CustomerContextValue>;

/** Keeps the companies that the assistant found for the user. */
export function createCustomerStore(): CustomerStore {
  let around: Surroundings = {session: null, isAdmin: false, isCompact: true, listOfChat: () => undefined};
  let lastUserId: string | undefined;
  let selected = new Set<number>();

  const areAllSelected = (companies: ProspectCompany[]) =>
    companies.length > 0 && companies.every(({id}) => selected.has(id));

  const isSignedIn = () => Boolean(around.session?.accessToken);

  const questions = createQuestions(() => around.session?.userId);
  const shareMark = createSharedRuns<boolean>();
  const shareTags = createSharedRuns<ProspectTag[]>(SHARED_FOR_MS);
  /** A load that began before an edit is not shared with who asks after it. */
  let tagEdits = 0;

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

      setCompanies(update) {
        if (typeof update === 'function') book.change(update);
        else showCompanies(update);
      },
      refreshCompanies: params => book.refresh(params),

      refreshSpecificCompany: companyId => book.read(companyId),

      setTags(update) {
        tagEdits += 1;
        questions.outdate('tags');
        set({tags: typeof update === 'function' ? update(get().tags) : update});
      },
      refreshTags: () =>
        shareTags(`${lastUserId} ${tagEdits}`, async () => {
          const answer = await questions.ask('tags', getProspectTags(), get().refreshTags);
          if (answer?.success && answer.data) set({tags: answer.data, tagsPhase: 'read'});
          else if (answer) {
            console.warn('refreshTags failed:', answer.error);
            set({tagsPhase: phaseAfterFailure(get().tagsPhase)});
          }
          return get().tags;
        }),

      async batchAddTagsToCompanies(companyIds, tagIds) {
        if (companyIds.length === 0 || tagIds.length === 0 || around.isAdmin) return false;
        const change = {company_basic_ids: companyIds, company_tag_ids: tagIds};
        const bind = () => batchBindProspectCompanyTags(change);
        // The backend skips what is bound already, so it can simply be asked again.
        const {success, error} = await settled(bind(), async () => (await bind()).data);
        if (!success) {
          console.warn('batchAddTagsToCompanies failed:', error);
          showToast(refusalText(error, '标签添加失败'), 'error');
          book.findGone();
          return false;
        }
        const tagged = new Set(companyIds);
        const added = get().tags.filter(({id}) => tagIds.includes(id));
        get().setCompanies(companies =>
          companies.map(company => (tagged.has(company.id) ? withTags(company, added) : company)),
        );
        return true;
      },

      async exportSelectedCompanies(companyIds, onProgress) {
        const isDone = await exportCompanies(companyIds, onProgress);
        // One that was deleted elsewhere would stand in the way of the next try, too.
        if (!isDone && companyIds.length > 0) book.findGone();
        return isDone;
      },

      async markCompanyAsRead(companyId) {
        if (around.isAdmin) return false;
        const company = get().companies.find(({id}) => id === companyId);
        if (company?.is_read === true) return true;
        const asker = lastUserId;
        // The mark is the owner's: his team's leader, who looks at it, has not read it for him.
        if (company?.user_id && company.user_id !== asker) return false;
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

      setSelectedCompanyId: selectedCompanyId => set({selectedCompanyId, companyDetailChatId: null}),
      setSelectedChatCard: selectedChatCard => set({selectedChatCard}),
      setCompanyDetailChatId: companyDetailChatId => set({companyDetailChatId}),
      openCompanyDetailFromChat: (selectedCompanyId, companyDetailChatId) =>
        set({selectedCompanyId, companyDetailChatId}),

      companyListSortMode: DEFAULT_COMPANY_LIST_SORT_MODE,
      setCompanyListSortMode: companyListSortMode => set({companyListSortMode}),
    };
  });

  function showCompanies(companies: ProspectCompany[], phases: Partial<CustomerContextValue> = {}) {
    const {companies: held, selectedCompanyIds: ticked, toggleSelectAll} = store.getState();
    if (selected.size > 0 && companies !== held) {
      const there = new Set(companies.map(({id}) => id));
      const gone = held.filter(({id}) => selected.has(id) && !there.has(id));
      if (gone.length > 0) toggleSelectAll(gone.map(({id}) => id));
      if (askedSelections.has(ticked)) askedSelections.add(store.getState().selectedCompanyIds);
    }
    store.setState(onlyNews({companies, allVisibleSelected: areAllSelected(companies), ...phases}));
  }

  const book = createCompanyBook(
    {
      userId: () => around.session?.userId,
      get: () => store.getState().companies,
      phase(chatCardId) {
        const {companiesPhase, chatCardPhases} = store.getState();
        return chatCardId === undefined ? companiesPhase : (chatCardPhases[chatCardId] ?? 'unread');
      },
      set(companies, state, chatCardId) {
        const {companies: held, chatCardPhases} = store.getState();
        const next = hasSameRows(companies, held) ? held : companies;
        if (!state) return showCompanies(next);
        const {phase, changesPhase = phase, total: companiesTotal} = state;
        if (chatCardId !== undefined)
          return showCompanies(next, {chatCardPhases: {...chatCardPhases, [chatCardId]: phase}});
        const wholeBookPhase = phase === 'read' ? changesPhase : phase;
        showCompanies(next, {companiesPhase: phase, wholeBookPhase, companiesTotal});
      },
      miss(companyId, isKnown) {
        store.setState(({missingPhases}) => ({
          missingPhases: {...missingPhases, [companyId]: isKnown ? 'read' : 'failed'},
        }));
      },
    },
    questions,
  );

  // On one screen at a time the detail page shows whatever company is selected, so it is read anew here.
  store.subscribe(({selectedCompanyId, refreshSpecificCompany}, before) => {
    if (!around.isCompact || selectedCompanyId === before.selectedCompanyId) return;
    if (selectedCompanyId !== null && selectedCompanyId > 0) void refreshSpecificCompany(selectedCompanyId);
  });

  /** Other companies are the user's to see from now on. */
  function readOthers() {
    book.startAnew();
    store.setState(unreadCompanies());
    void book.compare();
  }

  /** Dozens may be quoted at once, so they take turns. */
  async function readEach(companyIds: readonly number[]) {
    const isWanted = questions.watch();
    for (const id of companyIds) if (isWanted()) await book.readForNews(id);
  }

  const loadNews = gatherNews(async () => isSignedIn() && book.refreshForNews());

  return {
    store,

    follow(now) {
      const {session, isTeamAdmin: wasTeamAdmin = now.isTeamAdmin} = around;
      around = now;
      if (now.session === session) {
        if (now.isTeamAdmin !== undefined && now.isTeamAdmin !== wasTeamAdmin) readOthers();
        return;
      }
      questions.stop();
      if (!now.session) return;
      const {userId} = now.session;
      if (lastUserId !== undefined && lastUserId !== userId) {
        book.forget();
        selected = new Set();
        store.setState(emptyBook());
      }
      lastUserId = userId;
      void book.compare();
      void store.getState().refreshTags();
    },

    listen() {
      const stops = [
        onCrossPlatformEvent(CUSTOMER_ADMIN_FILTERS_CHANGED, filter => {
          if (!isSignedIn()) return;
          if (book.setAdminFilter(filter)) store.setState(unreadCompanies());
          void book.compare();
        }),
        onCrossPlatformEvent(CUSTOMER_REFRESH_COMPANIES_EVENT, () => void loadNews()),
        onCrossPlatformEvent(CUSTOMER_REFRESH_COMPANY_BASIC_EVENT, ({id}) => {
          void book.readForNews(Number(id));
        }),
        keepFresh('customers', ({chatId, companyIds = []}) => {
          if (!isSignedIn()) return;
          if (chatId === undefined) return void book.compare();
          void book.refreshForNews();
          // An answer also changes companies of its chat that are not among the newest.
          const chatCardId = around.listOfChat(chatId);
          if (chatCardId) void book.refreshForNews(chatCardId);
          if (companyIds.length > MOST_READ_SINGLY) void book.refresh();
          else void readEach(companyIds);
        }),
        keepFresh('wholeBook', () => isSignedIn() && void book.refresh({}, {goodForMs: GOOD_FOR_MS})),
        keepFresh('taggedCustomers', ({at}) => isSignedIn() && void book.refresh({}, {awayUntil: at})),
        keepFresh('tags', () => isSignedIn() && void store.getState().refreshTags()),
      ];
      return () => [questions.stop, ...stops].forEach(stop => stop());
    },
  };
}

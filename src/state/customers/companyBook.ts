import {getProspectCompaniesPage, getProspectCompanyDetail, type ProspectFilters} from '@/api/prospects';
import type {LoadPhase} from '@/core/loadPhase';
import type {Questions} from '@/core/questions';
import {isShown} from '@/state/freshness/freshness';
import {createChanges, type Change} from '@/state/lists/changes';
import {createListReader, type ListReader, type ListState, type Wanted} from '@/state/lists/listReader';
import {layOver, mergeCompanies} from './mergeCompanies';
import {createSharedRuns, SHARED_FOR_MS} from './sharedRuns';
import type {CustomerAdminFilter, ProspectCompany} from './types';

const PAGE_SIZE = 50;

interface ShownBook {
  userId(): string | undefined;
  get(): ProspectCompany[];
  /** Of the whole book, or of one prospect list. */
  phase(chatCardId: number | undefined): LoadPhase;
  set(companies: ProspectCompany[], state?: Omit<ListState<never>, 'rows'>, chatCardId?: number): void;
  /** A company was asked for and is not there, or nobody knows. */
  miss(companyId: number, isKnown: boolean): void;
}

const createReaders = () => ({
  /** By prospect list; the whole book has none. */
  lists: new Map<number | undefined, ListReader<ProspectCompany>>(),
  /**
   * What the whole book's own pages gave, until it has come to its end. The others came with a prospect list and may
   * lie far behind these.
   */
  inBook: new Set<number>() as Set<number> | undefined,
  shareLoad: createSharedRuns<void>(SHARED_FOR_MS),
  shareRead: createSharedRuns<ProspectCompany | null>(SHARED_FOR_MS),
});

/**
 * Holds the companies of all prospect lists in one. The whole book is read when somebody looks at it; until then its
 * newest page does, so that a start is quick however long the book is.
 */
export function createCompanyBook(shown: ShownBook, questions: Questions) {
  const changes = createChanges<ProspectCompany>();
  let adminFilter: CustomerAdminFilter | null = null;
  /** Made anew when other companies are wanted: what was asked through the former ones is then dropped. */
  let readers = createReaders();

  function listOf(chatCardId: number | undefined): ListReader<ProspectCompany> {
    const known = readers.lists.get(chatCardId);
    if (known) return known;
    const own = readers;
    const filters = {...adminFilter, ...(chatCardId !== undefined && {chat_card_id: chatCardId})};
    const isMember = ({id, chat_card_ids}: ProspectCompany) =>
      chatCardId === undefined ? own.inBook?.has(id) !== false : chat_card_ids?.includes(chatCardId) === true;

    const list = createListReader<ProspectCompany>({
      failure: `Failed to read the companies of ${chatCardId}:`,
      retries: questions,
      question() {
        const userId = shown.userId();
        return own === readers && userId !== undefined ? {userId, filter: ''} : undefined;
      },
      async readPage(page) {
        const answer = await getProspectCompaniesPage({page, page_size: PAGE_SIZE, ...filters});
        const {success, data, total, error, noAnswer} = answer;
        if (success && data) return {data: {items: data, total}};
        console.warn('refreshCompanies failed:', error);
        return {error, noAnswer};
      },
      keyOf: ({id}) => id,
      get: () => ({rows: shown.get().filter(isMember), phase: shown.phase(chatCardId)}),
      set({rows, ...state}) {
        const {phase, hasMore} = state;
        const keys = new Set(rows.map(({id}) => id));
        const isPart = hasMore === true || chatCardId !== undefined;
        const others = shown.get().filter(({id}) => isPart && !keys.has(id));
        if (chatCardId === undefined) own.inBook &&= hasMore ? keys : undefined;
        const held = new Map(shown.get().map(company => [company.id, company]));
        // New ones of a prospect list go to the end: the place of the held ones is that in the whole book.
        const next =
          chatCardId === undefined
            ? [...rows.map(row => layOver(held.get(row.id), row)), ...others]
            : mergeCompanies(
                shown.get().filter(company => keys.has(company.id) || !isMember(company)),
                rows,
              );
        // Of the whole book nothing is known before its last page.
        const isUnread = hasMore && phase === 'read' && shown.phase(chatCardId) !== 'read';
        shown.set(next, isUnread ? {...state, phase: 'unread'} : state, chatCardId);
      },
      isStepwise: chatCardId === undefined,
      isAwaited: () => isShown('taggedCustomers'),
      isLaidOver: true,
      changes,
    });
    readers.lists.set(chatCardId, list);
    return list;
  }

  /** Changes what is held. `source` is the question that has told of it, if one has. */
  function change(apply: Change<ProspectCompany>, source?: ReturnType<typeof changes.begin>): void {
    changes.note(apply, source);
    shown.set(apply(shown.get()));
  }

  async function readCompany(companyId: number): Promise<ProspectCompany | null> {
    const asked = readers;
    const question = changes.begin();
    const {success, data, error, isMissing} = await getProspectCompanyDetail(companyId);
    const isWanted = asked === readers;
    const company = data && question.replay([data]).find(({id}) => id === companyId);
    if (isWanted && company) change(companies => mergeCompanies(companies, [company]), question);
    if (isWanted && !success) {
      console.warn('refreshSpecificCompany failed:', error);
      if (isMissing) change(companies => companies.filter(({id}) => id !== companyId), question);
      shown.miss(companyId, isMissing === true);
    }
    question.end();
    return (isWanted && success && data) || null;
  }

  /** Other companies are wanted from now on, of the same prospect lists. */
  function startAnew(): void {
    const asked = [...readers.lists.keys()];
    readers = createReaders();
    asked.forEach(listOf);
  }

  return {
    startAnew,

    async refresh(
      {chat_card_id}: ProspectFilters = {},
      wanted: Pick<Wanted, 'goodForMs' | 'awayUntil'> = {goodForMs: 0},
    ): Promise<ProspectCompany[]> {
      const list = listOf(chat_card_id ?? undefined);
      await readers.shareLoad(`${chat_card_id} ${JSON.stringify(wanted)}`, () =>
        list.load(true, {isWhole: true, ...wanted}),
      );
      return shown.get();
    },
    /** Looks whether the book is as it was, without asking for more of it than somebody has wanted so far. */
    compare() {
      // A list that was asked for before the sign-in, or under another filter, has got no answer and is waited for.
      for (const [chatCardId, list] of readers.lists)
        if (chatCardId !== undefined && shown.phase(chatCardId) !== 'read') void list.load(true);
      return readers.shareLoad('newest', () => listOf(undefined).load(true));
    },
    /** Some that are held may have gone: each list tells what it still has. */
    findGone(): void {
      for (const list of readers.lists.values()) void list.load(true);
    },
    /** For news of the server. They stand on the book's first page, or in the prospect list that is named. */
    refreshForNews: (chatCardId?: number) =>
      listOf(chatCardId).load(true, chatCardId === undefined ? {} : {goodForMs: 0}),

    read: (companyId: number) => readers.shareRead(`${companyId}`, () => readCompany(companyId)),
    readForNews: readCompany,
    change,

    /** Tells whether other companies are wanted from now on. */
    setAdminFilter(filter: CustomerAdminFilter | null): boolean {
      if (JSON.stringify(filter) === JSON.stringify(adminFilter)) return false;
      adminFilter = filter;
      startAnew();
      return true;
    },

    /** Another user has come. */
    forget(): void {
      adminFilter = null;
      readers = createReaders();
    },
  };
}

import {getProspectCompaniesPage, getProspectCompanyDetail, type ProspectFilters} from '@/api/prospects';
import type {Retries} from '@/core/request/retries';
import {singleRun} from '@/core/singleRun';
import {mergeCompanies} from './mergeCompanies';
import {createRecentChanges} from './recentChanges';
import {createSharedRuns, SHARED_FOR_MS} from './sharedRuns';
import type {CustomerAdminFilter, ProspectCompany} from './types';

const PAGE_SIZE = 50;
/** How many pages are asked for side by side. */
const AT_ONCE = 4;
/** Every change of the list sorts it anew, so pages that come close together are shown together. */
const BEAT_MS = 250;
/** While companies come and go at the server, one reading after the other misses some. */
const MOST_READINGS = 3;

interface CompanyList {
  get(): ProspectCompany[];
  set(companies: ProspectCompany[]): void;
  /** A load of the whole book, or of one prospect list, has ended; with null it has failed. */
  end(companies: ProspectCompany[] | null, chatCardId: number | undefined): void;
  /** A company was asked for and is not there, or nobody knows. */
  miss(companyId: number, isKnown: boolean): void;
}

interface Answer {
  rows: ProspectCompany[];
  /** How many there are in all, as far as the server tells. */
  total: number | undefined;
  pageSize: number;
  asked: number;
}

const indexById = (companies: readonly ProspectCompany[]) =>
  new Map(companies.map(company => [company.id, company]));

/**
 * Loads companies into the list and decides what of an answer still counts.
 *
 * The list is compared with the first page, where the newest companies stand. The others are read only when
 * that page and the total do not fit what is held.
 */
export function createCompanyRecords(list: CompanyList, retries: Retries) {
  const shareLoad = createSharedRuns<void>(SHARED_FOR_MS);
  const shareRead = createSharedRuns<ProspectCompany | null>(SHARED_FOR_MS);
  const changes = createRecentChanges();

  let adminFilter: CustomerAdminFilter | null = null;
  /** Rises when other companies are wanted: what was asked before is of no use any more. */
  let era = 0;
  /** Puts questions and changes in one order. */
  let clock = 0;
  let readers = new Map<number | undefined, ReturnType<typeof createReader>>();

  function join(answers: readonly Answer[]): ProspectCompany[] {
    const held = indexById(list.get());
    const rows = answers.flatMap(({rows, asked}) =>
      rows.map(company => changes.keepNewer(company, held.get(company.id), asked)),
    );
    return mergeCompanies(list.get(), rows);
  }

  /** Reads the whole book, or one prospect list of it. */
  function createReader(chatCardId: number | undefined) {
    const filters: ProspectFilters = {
      ...adminFilter,
      ...(chatCardId !== undefined && {chat_card_id: chatCardId}),
    };
    const ownEra = era;
    const isWanted = () => ownEra === era;
    const isMember = (company: ProspectCompany) =>
      chatCardId === undefined || Boolean(company.chat_card_ids?.includes(chatCardId));
    const count = (companies: ProspectCompany[]) => companies.filter(isMember).length;

    /** Rows that the server counts and nobody can read. */
    let unreadable = 0;
    /** A change of a known company on the first page may have some like it on the others. */
    let doubtsOthers = false;
    let wentUnanswered = false;
    /** Until somebody looks at them, only the newest companies are read: a start is quick however long the book is. */
    let isWhole = chatCardId !== undefined;

    async function readPage(page: number): Promise<Answer | null> {
      const asked = ++clock;
      const query = {page, page_size: PAGE_SIZE, ...filters};
      const {success, data, total, page_size, error, noAnswer} = await getProspectCompaniesPage(query);
      if (success && data) return {rows: data, total, pageSize: page_size || PAGE_SIZE, asked};
      console.warn('refreshCompanies failed:', error);
      wentUnanswered ||= noAnswer === true;
      return null;
    }

    /** Shows the pages as they come. Gives the ids that they hold, and the last total; null when one is missing. */
    async function readOthers(first: Answer) {
      const {rows, total, pageSize} = first;
      const seen = new Set(rows.map(({id}) => id));
      let waiting: Answer[] = [];
      let shownAt = Date.now();
      let newest = first;
      let page = 1;
      let lastPage = Math.ceil((total ?? (rows.length < pageSize ? 1 : Infinity)) / pageSize);
      let hasFailed = false;

      function show() {
        shownAt = Date.now();
        list.set(join(waiting));
        waiting = [];
      }
      async function readOn() {
        while (page < lastPage && !hasFailed && isWanted()) {
          const answer = await readPage(++page);
          if (!isWanted()) return;
          if (!answer) {
            hasFailed = true;
            return;
          }
          const before = seen.size;
          for (const {id} of answer.rows) seen.add(id);
          if (total === undefined && seen.size === before) lastPage = page;
          if (answer.asked > newest.asked) newest = answer;
          waiting.push(answer);
          if (Date.now() - shownAt >= BEAT_MS) show();
        }
      }
      await Promise.all(Array.from({length: AT_ONCE}, readOn));
      if (isWanted()) show();
      return hasFailed ? null : {seen, total: newest.total};
    }

    /** Gives the companies as they are then; null when not every page could be read, undefined when not all are wanted. */
    async function read(readings = 1): Promise<ProspectCompany[] | null | undefined> {
      const began = clock;
      const first = await readPage(1);
      if (!first || !isWanted()) return null;
      const held = indexById(list.get());
      const companies = join([first]);
      const hasChanges = companies.some(company => held.has(company.id) && held.get(company.id) !== company);
      const isComplete = count(companies) + unreadable === first.total;
      if (isComplete && !(hasChanges && doubtsOthers)) return companies;

      list.set(companies);
      // Where none of the newest companies is held, the next pages may hold more new ones.
      const hasFoundKnown = held.size === 0 || first.rows.some(({id}) => held.has(id));
      if (!isWhole && hasFoundKnown) return undefined;
      const others = await readOthers(first);
      if (!others || !isWanted()) return null;
      // Companies that came or went during the reading have moved others to pages that were read already.
      if (others.total !== first.total && readings < MOST_READINGS) return read(readings + 1);
      const left = list
        .get()
        .filter(
          company =>
            !isMember(company) || others.seen.has(company.id) || changes.hasChangedSince(company.id, began),
        );
      unreadable = Math.max(0, (others.total ?? 0) - count(left));
      return left;
    }

    const run: () => Promise<void> = singleRun(async () => {
      if (!isWanted()) return;
      wentUnanswered = false;
      const companies = await read();
      doubtsOthers = false;
      if (!isWanted()) return;
      if (companies !== undefined) list.end(companies, chatCardId);
      retries.note(`companies of ${chatCardId}`, wentUnanswered, run);
    });
    return {
      run,
      compare() {
        doubtsOthers = true;
        return run();
      },
      readWhole() {
        isWhole = true;
        doubtsOthers = true;
        return run();
      },
    };
  }

  function readerOf(chatCardId: number | undefined) {
    const reader = readers.get(chatCardId) ?? createReader(chatCardId);
    readers.set(chatCardId, reader);
    return reader;
  }

  function without(companyId: number): ProspectCompany[] {
    const companies = list.get();
    const left = companies.filter(({id}) => id !== companyId);
    return left.length < companies.length ? left : companies;
  }

  async function readCompany(companyId: number): Promise<ProspectCompany | null> {
    const question = {era, number: ++clock};
    const {success, data, error, isMissing} = await getProspectCompanyDetail(companyId);
    if (question.era !== era) return null;
    if (!success || !data) {
      console.warn('refreshSpecificCompany failed:', error);
      if (isMissing) list.set(without(companyId));
      list.miss(companyId, isMissing === true);
      return null;
    }
    const current = list.get().find(({id}) => id === companyId);
    const company = changes.keepNewer(data, current, question.number);
    changes.note(current, company, question.number);
    list.set(mergeCompanies(list.get(), [company]));
    return data;
  }

  function startAnew() {
    era += 1;
    readers = new Map();
  }

  return {
    async refresh({chat_card_id}: ProspectFilters = {}): Promise<ProspectCompany[]> {
      const chatCardId = chat_card_id ?? undefined;
      await shareLoad(`${era} ${chatCardId}`, readerOf(chatCardId).readWhole);
      return list.get();
    },
    /** Looks whether the book is as it was, without asking for more of it than somebody has wanted so far. */
    compare: () => shareLoad(`${era} newest`, readerOf(undefined).compare),
    /** For news of the server: a load that is under way may have missed them. They stand on the first page. */
    refreshForNews: () => readerOf(undefined).run(),

    read: (companyId: number) => shareRead(`${era} ${companyId}`, () => readCompany(companyId)),
    readForNews: readCompany,

    change(companies: ProspectCompany[]) {
      const former = indexById(list.get());
      const now = ++clock;
      for (const company of companies) changes.note(former.get(company.id), company, now);
      list.set(companies);
    },

    /** Tells whether other companies are wanted from now on. */
    setAdminFilter(filter: CustomerAdminFilter | null): boolean {
      if (JSON.stringify(filter) === JSON.stringify(adminFilter)) return false;
      adminFilter = filter;
      startAnew();
      return true;
    },

    startAnew,

    forget() {
      adminFilter = null;
      startAnew();
      changes.forget();
    },
  };
}

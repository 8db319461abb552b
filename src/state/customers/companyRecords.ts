import {fetchAllProspectCompanies, getProspectCompanyDetail, type ProspectFilters} from '@/api/prospects';
import type {Retries} from '@/core/request/retries';
import {mergeCompanies} from './mergeCompanies';
import {createRecentChanges} from './recentChanges';
import {createSharedRuns, SHARED_FOR_MS} from './sharedRuns';
import type {CustomerAdminFilter, ProspectCompany} from './types';

interface CompanyList {
  get(): ProspectCompany[];
  set(companies: ProspectCompany[]): void;
}

const indexById = (companies: readonly ProspectCompany[]) =>
  new Map(companies.map(company => [company.id, company]));

/**
 * Loads companies into the list and decides what of an answer still counts.
 *
 * The companies of one prospect list can take the place of the whole list for a while. The whole list is put
 * aside then and comes back as soon as anybody asks for it.
 */
export function createCompanyRecords(list: CompanyList, retries: Retries) {
  const shareLoad = createSharedRuns<ProspectCompany[]>(SHARED_FOR_MS);
  const shareRead = createSharedRuns<ProspectCompany | null>(SHARED_FOR_MS);
  const changes = createRecentChanges();

  let adminFilter: CustomerAdminFilter | null = null;
  /** Rises when the account changes: what was asked before is of no use any more. */
  let era = 0;
  /** Puts questions and changes in one order. */
  let clock = 0;
  let shownLoad = 0;
  /** The prospect list that was last asked for; null for the whole. */
  let scope: number | null = null;
  let aside: ProspectCompany[] | null = null;

  function replaceList(answered: ProspectCompany[], asked: number) {
    const current = indexById(list.get());
    // A company found between two pages of the answer moves the others on, and one comes twice.
    const rows = indexById(answered);
    const foundMeanwhile = list.get().filter(({id}) => !rows.has(id) && changes.hasChangedSince(id, asked));
    list.set([
      ...[...rows.values()].map(company => changes.keepNewer(company, current.get(company.id), asked)),
      ...foundMeanwhile,
    ]);
  }

  async function loadList(filters: ProspectFilters): Promise<ProspectCompany[]> {
    const question = {era, scope, adminFilter, number: ++clock};
    const {success, data, error, noAnswer} = await fetchAllProspectCompanies(filters);
    const isWanted =
      question.era === era &&
      question.adminFilter === adminFilter &&
      question.number > shownLoad &&
      (question.scope === null || question.scope === scope);

    if (isWanted) {
      const isStillWanted = () =>
        question.adminFilter === adminFilter && [null, scope].includes(question.scope);
      retries.note(`companies of ${question.scope}`, noAnswer, () => isStillWanted() && loadList(filters));
    }
    if (!success || !data) console.warn('refreshCompanies failed:', error);
    else if (isWanted) {
      shownLoad = question.number;
      if (question.scope !== null) aside ??= list.get();
      replaceList(data, question.number);
    } else if (question.era === era && question.scope === null && aside) aside = data;
    return list.get();
  }

  async function readCompany(companyId: number): Promise<ProspectCompany | null> {
    const question = {era, number: ++clock};
    const {success, data, error} = await getProspectCompanyDetail(companyId);
    if (!success || !data) {
      console.warn('refreshSpecificCompany failed:', error);
      return null;
    }
    if (question.era !== era) return null;
    const current = list.get().find(({id}) => id === companyId);
    const company = changes.keepNewer(data, current, question.number);
    changes.note(current, company, question.number);
    list.set(mergeCompanies(list.get(), [company]));
    return data;
  }

  function refresh(params: ProspectFilters | undefined, isShared: boolean) {
    scope = params?.chat_card_id ?? null;
    if (scope === null && aside) {
      list.set(mergeCompanies(aside, list.get()));
      aside = null;
    }
    const filters = {...adminFilter, ...params};
    return isShared ? shareLoad(JSON.stringify([era, filters]), () => loadList(filters)) : loadList(filters);
  }

  return {
    refresh: (params?: ProspectFilters) => refresh(params, true),
    /** For news of the server: a load that is under way may have missed them. */
    refreshForNews: () => refresh(undefined, false),

    read: (companyId: number) => shareRead(`${era} ${companyId}`, () => readCompany(companyId)),
    readForNews: readCompany,

    change(companies: ProspectCompany[]) {
      const former = indexById(list.get());
      const now = ++clock;
      for (const company of companies) changes.note(former.get(company.id), company, now);
      list.set(companies);
    },

    setAdminFilter(filter: CustomerAdminFilter | null) {
      if (JSON.stringify(filter) === JSON.stringify(adminFilter)) return;
      adminFilter = filter;
      aside = null;
    },

    forget() {
      era += 1;
      adminFilter = null;
      aside = null;
      changes.forget();
    },
  };
}

import {parseServerTime} from '@/core/time';
import {oncePer} from '@/core/oncePer';
import type {CompanyListSortMode, ProspectCompany} from './types';

export const DEFAULT_COMPANY_LIST_SORT_MODE: CompanyListSortMode = 'priority_desc';

export const COMPANY_LIST_SORT_OPTIONS: readonly {value: CompanyListSortMode; label: string}[] = [
  {value: 'priority_desc', label: '匹配度高到低'},
  {value: 'priority_asc', label: '匹配度低到高'},
  {value: 'discover_desc', label: '发现时间从新到旧'},
  {value: 'discover_asc', label: '发现时间从旧到新'},
];

export const getCompanyListSortLabel = (mode: CompanyListSortMode): string =>
  COMPANY_LIST_SORT_OPTIONS.find(({value}) => value === mode)?.label ?? '排序';

const PRIORITY_RANKS = new Map([
  ['p1', 1],
  ['p2', 2],
  ['p3', 3],
]);
const UNGRADED = 4;

export const getPriorityRank = (priority: string | null | undefined): number =>
  PRIORITY_RANKS.get((priority ?? '').trim().toLowerCase()) ?? UNGRADED;

/** Not a number for a company without a readable date. */
const parseCreatedAt = (text: string | null | undefined): number => parseServerTime(text ?? '').getTime();

interface DatedCompany {
  company: ProspectCompany;
  time: number;
}

// Kept with the record: the list is sorted again whenever one company of thousands is marked as read.
const withTime = oncePer((company: ProspectCompany): DatedCompany => ({
  company,
  time: parseCreatedAt(company.created_at),
}));

/** Undated companies go last in both directions. */
const compareByDiscoverTime = (a: DatedCompany, b: DatedCompany, direction: 1 | -1): number =>
  (a.time - b.time) * direction || Number(Number.isNaN(a.time)) - Number(Number.isNaN(b.time));

const compareByDiscoverTimeDesc = (a: DatedCompany, b: DatedCompany) => compareByDiscoverTime(a, b, -1);

const sortByDiscovery = (companies: readonly ProspectCompany[], compare = compareByDiscoverTimeDesc) =>
  companies
    .map(withTime)
    .sort(compare)
    .map(({company}) => company);

/** A sorted copy. Equal companies keep their order. */
export function sortCompaniesByMode(
  companies: readonly ProspectCompany[],
  mode: CompanyListSortMode,
): ProspectCompany[] {
  if (mode === 'discover_desc') return sortByDiscovery(companies);
  if (mode === 'discover_asc') return sortByDiscovery(companies, (a, b) => compareByDiscoverTime(a, b, 1));

  const grades: ProspectCompany[][] = [[], [], [], []];
  for (const company of companies) grades[getPriorityRank(company.priority) - 1]!.push(company);
  if (mode !== 'priority_desc') grades.reverse();
  return grades.flatMap(grade => sortByDiscovery(grade));
}

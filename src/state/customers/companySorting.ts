import {parseServerTime} from '@/core/time';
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

// Kept with the record: the list is sorted again whenever one company of thousands is marked as read.
const discoverTimes = new WeakMap<ProspectCompany, number>();

function getDiscoverTime(company: ProspectCompany): number {
  const known = discoverTimes.get(company);
  if (known !== undefined) return known;
  const time = parseServerTime(company.created_at ?? '').getTime();
  discoverTimes.set(company, time);
  return time;
}

/** Undated companies go last in both directions. Equal ones keep their order. */
function sortByDiscovery(companies: readonly ProspectCompany[], direction: 1 | -1): ProspectCompany[] {
  // Worked out once for each company, not at each comparison.
  const rows = companies.map(company => {
    const time = getDiscoverTime(company);
    return {company, order: Number.isNaN(time) ? Infinity : time * direction};
  });
  // Two undated companies differ by no number at all, which is as good as 0.
  rows.sort((a, b) => a.order - b.order || 0);
  return rows.map(({company}) => company);
}

/** A sorted copy. Equal companies keep their order. */
export function sortCompaniesByMode(
  companies: readonly ProspectCompany[],
  mode: CompanyListSortMode,
): ProspectCompany[] {
  if (mode === 'discover_desc') return sortByDiscovery(companies, -1);
  if (mode === 'discover_asc') return sortByDiscovery(companies, 1);

  const grades: ProspectCompany[][] = [[], [], [], []];
  for (const company of companies) grades[getPriorityRank(company.priority) - 1]!.push(company);
  if (mode !== 'priority_desc') grades.reverse();
  return grades.flatMap(grade => sortByDiscovery(grade, -1));
}

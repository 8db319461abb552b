import {parseServerTime} from '@/core/time';
import type {CompanyListSortMode, ProspectCompany} from '../types';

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

const parseCreatedAt = (text: string | null | undefined): number =>
  text ? parseServerTime(text).getTime() : Number.NaN;

/** Undated companies go last in both directions. */
function compareByDiscoverTime(a: number, b: number, direction: 1 | -1): number {
  if (Number.isNaN(a) || Number.isNaN(b)) return Number(Number.isNaN(a)) - Number(Number.isNaN(b));
  return (a - b) * direction;
}

/** A sorted copy. Equal companies keep their order. */
export function sortCompaniesByMode(
  companies: readonly ProspectCompany[],
  mode: CompanyListSortMode,
): ProspectCompany[] {
  // Read once for each company: a comparison would read the same texts again and again.
  const rows = companies.map(company => ({
    company,
    rank: getPriorityRank(company.priority),
    time: parseCreatedAt(company.created_at),
  }));
  rows.sort((a, b) => {
    if (mode === 'discover_asc') return compareByDiscoverTime(a.time, b.time, 1);
    const byRank = mode === 'discover_desc' ? 0 : a.rank - b.rank;
    if (byRank !== 0) return mode === 'priority_desc' ? byRank : -byRank;
    return compareByDiscoverTime(a.time, b.time, -1);
  });
  return rows.map(({company}) => company);
}

import * as time from '@/core/time';
import type {CompanyListSortMode, ProspectCompany} from './types';
import {getCompanyListSortLabel, getPriorityRank, sortCompaniesByMode} from './companySorting';

const day = (date: string) => `2026-01-${date}T08:00:00`;

const companies: ProspectCompany[] = [
  {id: 1, priority: 'p2', created_at: day('04')},
  {id: 2, priority: '', created_at: day('05')},
  {id: 3, priority: 'p1'},
  {id: 4, priority: 'P3 ', created_at: day('01')},
  {id: 5, priority: 'p1', created_at: day('02')},
  {id: 6, priority: 'p1', created_at: day('03')},
  {id: 7, priority: 'p1', created_at: '很久以前'},
];

it.each([
  ['priority_desc', [6, 5, 3, 7, 1, 4, 2]],
  ['priority_asc', [2, 4, 1, 6, 5, 3, 7]],
  ['discover_desc', [2, 1, 6, 5, 4, 3, 7]],
  ['discover_asc', [4, 5, 6, 1, 2, 3, 7]],
] as const)('sorts by %s', (mode, ids) => {
  expect(sortCompaniesByMode(companies, mode).map(({id}) => id)).toEqual(ids);
  expect(companies[0]?.id).toBe(1);
});

it('reads each time once', () => {
  const parse = jest.spyOn(time, 'parseServerTime');
  const many = Array.from({length: 500}, (_, id) => ({id, created_at: day(String((id % 28) + 1))}));
  sortCompaniesByMode(many, 'discover_asc');
  expect(parse.mock.calls.length).toBeLessThanOrEqual(500);
});

it('names the modes and ranks the grades', () => {
  expect(getCompanyListSortLabel('discover_asc')).toBe('发现时间从旧到新');
  expect(getCompanyListSortLabel('other' as CompanyListSortMode)).toBe('排序');
  expect([' P2', 'p3', 'p0', '', null].map(getPriorityRank)).toEqual([2, 3, 4, 4, 4]);
});

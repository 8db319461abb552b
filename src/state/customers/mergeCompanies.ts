import type {ProspectCompany} from './types';

/**
 * Lays fresh records over those of the list. Every known company keeps its place and what the fresh record
 * does not mention; unknown ones go to the end.
 */
export function mergeCompanies(
  companies: readonly ProspectCompany[],
  fresh: readonly ProspectCompany[],
): ProspectCompany[] {
  const freshById = new Map(fresh.map(company => [company.id, company]));
  const merged = companies.map(company => {
    const news = freshById.get(company.id);
    freshById.delete(company.id);
    return news ? {...company, ...news} : company;
  });
  return [...merged, ...freshById.values()];
}

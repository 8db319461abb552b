import type {ProspectCompany} from './types';

type Field = keyof ProspectCompany;

const areEqual = (a: unknown, b: unknown) => a === b || JSON.stringify(a) === JSON.stringify(b);

/** The fresh record over the held one; the held one itself when that says it all, so that its row is not drawn again. */
function layOver(held: ProspectCompany, fresh: ProspectCompany): ProspectCompany {
  const hasNews = (Object.keys(fresh) as Field[]).some(field => !areEqual(held[field], fresh[field]));
  return hasNews ? {...held, ...fresh} : held;
}

/**
 * Lays fresh records over those of the list. Every known company keeps its place and what the fresh record
 * does not mention; unknown ones go to the end. Without any news the list itself comes back.
 */
export function mergeCompanies(companies: ProspectCompany[], fresh: readonly ProspectCompany[]) {
  const freshById = new Map(fresh.map(company => [company.id, company]));
  const merged = companies.map(company => {
    const news = freshById.get(company.id);
    freshById.delete(company.id);
    return news ? layOver(company, news) : company;
  });
  const hasNews = freshById.size > 0 || merged.some((company, place) => company !== companies[place]);
  return hasNews ? [...merged, ...freshById.values()] : companies;
}

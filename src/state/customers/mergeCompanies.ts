import {hasSameRows, keepIfSame} from '@/core/sameValue';
import type {ProspectCompany} from './types';

/** A fresh record says less than the one that may be held. */
export const layOver = (held: ProspectCompany | undefined, fresh: ProspectCompany): ProspectCompany =>
  held && held !== fresh ? keepIfSame({...held, ...fresh}, held) : fresh;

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
  const next = [...merged, ...freshById.values()];
  return hasSameRows(next, companies) ? companies : next;
}

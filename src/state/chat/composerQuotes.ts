import type {ComposerQuote} from './types';

/** Two quotes with the same key stand for the same quoted item. */
export function composerQuoteKey(quote: ComposerQuote): string {
  return quote.type === 'company_basic' ? `company_basic:${quote.id}` : JSON.stringify(quote);
}

export function buildCompanyBasicQuote(company: {
  id: number;
  display_name?: string | null;
  domain?: string | null;
}): ComposerQuote {
  const displayName = company.display_name?.trim() || company.domain?.trim() || '-';
  return {type: 'company_basic', id: company.id, display_name: displayName};
}

/** An incoming quote takes the place of the one with its key, or goes to the end. */
export function mergeComposerQuotes(current: ComposerQuote[], incoming: ComposerQuote[]): ComposerQuote[] {
  const merged = [...current];
  const places = new Map<string, number>();
  // Of two with one key the first counts.
  for (let place = current.length - 1; place >= 0; place -= 1)
    places.set(composerQuoteKey(current[place]!), place);
  for (const quote of incoming) {
    const key = composerQuoteKey(quote);
    const place = places.get(key) ?? merged.length;
    merged[place] = quote;
    places.set(key, place);
  }
  return merged;
}

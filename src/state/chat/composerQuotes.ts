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
  for (const quote of incoming) {
    const key = composerQuoteKey(quote);
    const position = merged.findIndex(held => composerQuoteKey(held) === key);
    if (position === -1) merged.push(quote);
    else merged[position] = quote;
  }
  return merged;
}

import {buildCompanyBasicQuote, mergeComposerQuotes} from './composerQuotes';
import type {ComposerQuote} from './types';

const quote = (id: number, display_name: string): ComposerQuote => ({
  type: 'company_basic',
  id,
  display_name,
});

it.each([
  ['its name', {display_name: ' ACME ', domain: 'acme.com'}, 'ACME'],
  ['its address without a name', {display_name: ' ', domain: ' acme.com '}, 'acme.com'],
  ['a dash without either', {}, '-'],
])('quotes a company by %s', (_case, company, name) => {
  expect(buildCompanyBasicQuote({id: 1, ...company})).toEqual(quote(1, name));
});

it('replaces a quoted company in its place and adds new ones behind', () => {
  const held = [quote(1, 'A'), quote(2, 'B')];
  expect(mergeComposerQuotes(held, [quote(2, "B'"), quote(3, 'C'), quote(3, "C'")])).toEqual([
    quote(1, 'A'),
    quote(2, "B'"),
    quote(3, "C'"),
  ]);
  expect(held).toHaveLength(2);
});

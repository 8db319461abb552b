import {oncePer} from '@/core/oncePer';
import type {LoadPhase} from '@/core/loadPhase';
import type {CustomerContextValue, ProspectCompany} from '@/state/customers/types';

type Companies = readonly Pick<ProspectCompany, 'chat_card_ids'>[];

const countsOf = oncePer((companies: Companies) => {
  const counts = new Map<number, number>();
  for (const {chat_card_ids} of companies) {
    for (const id of new Set(chat_card_ids)) counts.set(id, (counts.get(id) ?? 0) + 1);
  }
  return counts;
});

/**
 * How many companies belong to a prospect list. Each state of the customer book is gone through once,
 * however many cards ask.
 */
export function countCompaniesOfList(companies: Companies, chatCardId: number): number {
  return countsOf(companies).get(chatCardId) ?? 0;
}

type Known = Pick<CustomerContextValue, 'companies' | 'companiesPhase' | 'chatCardPhases'>;

/**
 * Whether all companies of a prospect list are there to be counted: with the book, or with the list by itself.
 * A book that has none of them may be older than the list, which another device may have asked for.
 */
export function phaseOfList(
  {companies, companiesPhase, chatCardPhases}: Known,
  chatCardId: number,
): LoadPhase {
  const isInBook = companiesPhase === 'read' && countCompaniesOfList(companies, chatCardId) > 0;
  const ownPhase = chatCardPhases[chatCardId];
  if (isInBook) return 'read';
  return ownPhase ?? (companiesPhase === 'read' ? 'unread' : companiesPhase);
}

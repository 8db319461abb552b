import type {ProspectCompany} from '@/state/customers/types';
import {oncePer} from '@/core/oncePer';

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

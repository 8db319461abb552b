import type {ProspectCompany} from '@/state/customers/types';

type Companies = readonly Pick<ProspectCompany, 'chat_card_ids'>[];

const countsOf = new WeakMap<Companies, Map<number, number>>();

function countAll(companies: Companies): Map<number, number> {
  const counts = new Map<number, number>();
  for (const {chat_card_ids} of companies) {
    for (const id of new Set(chat_card_ids)) counts.set(id, (counts.get(id) ?? 0) + 1);
  }
  return counts;
}

/**
 * How many companies belong to a prospect list. Each state of the customer book is gone through once,
 * however many cards ask.
 */
export function countCompaniesOfList(companies: Companies, chatCardId: number): number {
  let counts = countsOf.get(companies);
  if (!counts) countsOf.set(companies, (counts = countAll(companies)));
  return counts.get(chatCardId) ?? 0;
}

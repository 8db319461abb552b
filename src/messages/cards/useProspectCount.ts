import {useCustomerContext} from '@/state/customers/CustomerContext';
import type {Conversation} from '@/state/workspace/types';
import {countCompaniesOfList} from './companiesPerList';

/**
 * How many companies were found in a chat, for its row: "19", from 99 on "99+", and nothing for none. The record
 * has the figure of the last answer's end; while one runs, the customer book knows more.
 */
export function useProspectCount({prospect_company_count = 0, chat_card_id}: Conversation): string {
  const found = useCustomerContext(({companies}) =>
    chat_card_id ? countCompaniesOfList(companies, chat_card_id) : 0,
  );
  const count = Math.max(prospect_company_count, found);
  if (count <= 0) return '';
  return count < 99 ? String(count) : '99+';
}

import {useEffect} from 'react';
import {useCustomerContext} from '@/state/customers/CustomerContext';
import {countCompaniesOfList, phaseOfList} from './companiesPerList';

/** How many companies a prospect list has. Where the book has not been read, the list is asked for by itself. */
export function useCompanyCount(chatCardId: number) {
  const count = useCustomerContext(({companies}) => countCompaniesOfList(companies, chatCardId));
  const phase = useCustomerContext(customers => phaseOfList(customers, chatCardId));
  const refreshCompanies = useCustomerContext(customers => customers.refreshCompanies);
  const isUnread = phase === 'unread';
  useEffect(() => {
    if (isUnread) void refreshCompanies({chat_card_id: chatCardId});
  }, [isUnread, chatCardId, refreshCompanies]);
  return {count, phase};
}

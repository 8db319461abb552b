import {useEffect} from 'react';
import type {LoadPhase} from '@/core/loadPhase';
import {useCustomerContext} from '@/state/customers/CustomerProvider';

/**
 * What is known of all companies, for a screen that says which ones have a tag. For each other tag they are compared with
 * the server's, since tags are also given elsewhere.
 */
export function useWholeBook(tagId: number | null): LoadPhase {
  const compareCompanies = useCustomerContext(customers => customers.compareCompanies);
  useEffect(() => {
    if (tagId !== null) compareCompanies();
  }, [tagId, compareCompanies]);
  return useCustomerContext(customers => customers.wholeBookPhase);
}

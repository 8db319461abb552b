import {useCallback, useEffect} from 'react';
import type {LoadPhase} from '@/core/loadPhase';
import {useWhileInFront} from '@/navigation/useWhileInFront';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import {noteShown} from '@/state/freshness/freshness';

/**
 * What is known of all companies, for a screen that says which ones have a tag. For each other tag, and after
 * each long look elsewhere, they are compared with the server's, since tags are also given on other devices.
 */
export function useWholeBook(tagId: number | null): LoadPhase {
  const refreshCompanies = useCustomerContext(customers => customers.refreshCompanies);
  useEffect(() => {
    if (tagId !== null) void refreshCompanies();
  }, [tagId, refreshCompanies]);
  const isAsked = tagId !== null;
  useWhileInFront(useCallback(() => (isAsked ? noteShown('taggedCustomers') : undefined), [isAsked]));
  return useCustomerContext(customers => customers.wholeBookPhase);
}

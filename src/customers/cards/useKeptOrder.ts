import {useEffect, useLayoutEffect, useState} from 'react';
import {useKeptState} from '@/navigation/place/useKeptState';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import type {CompanyListSortMode} from '@/state/customers/types';

/** The order of the companies, as the user left it here. */
export function useKeptOrder(): CompanyListSortMode {
  const mode = useCustomerContext(customers => customers.companyListSortMode);
  const setMode = useCustomerContext(customers => customers.setCompanyListSortMode);
  const [kept, keep] = useKeptState('order of the companies', mode);
  const [before] = useState(kept);
  useLayoutEffect(() => setMode(before), [before, setMode]);
  useEffect(() => keep(mode), [keep, mode]);
  return mode;
}

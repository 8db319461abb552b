import {useEffect, type ReactNode} from 'react';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import type {ProspectCompany} from '@/state/customers/types';
import {EmptyState} from '@/ui/states/EmptyState';

interface HeldCompanyProps {
  companyId: number;
  children: (company: ProspectCompany) => ReactNode;
}

/** A company that may not have come yet: it is asked for by itself, and until it is there its place says so. */
export function HeldCompany({companyId, children}: HeldCompanyProps) {
  const company = useCustomerContext(({companies}) => companies.find(({id}) => id === companyId));
  const phase = useCustomerContext(({missingPhases}) => missingPhases[companyId] ?? 'unread');
  const refreshSpecificCompany = useCustomerContext(customers => customers.refreshSpecificCompany);
  const isHeld = company !== undefined;
  useEffect(() => {
    if (!isHeld) void refreshSpecificCompany(companyId);
  }, [isHeld, companyId, refreshSpecificCompany]);

  if (company) return children(company);
  return <EmptyState phase={phase} text="未找到潜客信息" onRetry={() => refreshSpecificCompany(companyId)} />;
}

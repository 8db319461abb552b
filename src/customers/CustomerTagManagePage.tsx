import {ROUTES} from '@/core/constants';
import type {CustomerPageProps} from './CustomerPage';
import {CustomerPageShell} from './CustomerPageShell';
import {CustomerTagManagement} from './tags/CustomerTagManagement';
import {useCustomerNavigation} from './useCustomerNavigation';

/** Names, new tags and those no longer needed. */
export function CustomerTagManagePage({mobileNavigation}: CustomerPageProps) {
  const {leave} = useCustomerNavigation(mobileNavigation);
  return (
    <CustomerPageShell title="管理标签" onBack={() => leave(ROUTES.CUSTOMER)}>
      <CustomerTagManagement />
    </CustomerPageShell>
  );
}

import {ROUTES} from '@/core/constants';
import type {CustomerPageProps} from './CustomerPage';
import {CustomerTagManageModal} from './tags/CustomerTagManageModal';
import {useCustomerNavigation} from './useCustomerNavigation';

export function CustomerTagManagePage({mobileNavigation}: CustomerPageProps) {
  const {leave} = useCustomerNavigation(mobileNavigation);
  return <CustomerTagManageModal isPage onClose={() => leave(ROUTES.CUSTOMER)} />;
}

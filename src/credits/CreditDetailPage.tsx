import {ROUTES} from '@/core/constants';
import {useGoBack} from '@/navigation/useGoBack';
import {CreditDetailModal} from './CreditDetailModal';

/** The ledger at an address of its own. */
export function CreditDetailPage() {
  const goBack = useGoBack();
  return <CreditDetailModal isOpen onClose={() => goBack(ROUTES.CHAT)} />;
}

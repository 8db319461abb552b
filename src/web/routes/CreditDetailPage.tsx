import {ROUTES} from '@/core/constants';
import {CreditDetailModal} from '@/credits/CreditDetailModal';
import {useGoBack} from '@/navigation/useGoBack';

/** The ledger's dialog as a page: open for as long as its address is. */
export function CreditDetailPage() {
  const goBack = useGoBack();
  return <CreditDetailModal isOpen onClose={() => goBack(ROUTES.CHAT)} />;
}

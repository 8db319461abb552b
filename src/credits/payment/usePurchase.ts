import {useState} from 'react';
import {showToast} from '@/core/toast';
import {useCreditContext} from '@/state/credits/CreditProvider';
import type {CreditQrcodeModalProps} from './CreditQrcodeModal';
import type {Purchase} from './usePayment';

const FAILED = '支付失败，请稍后重试';

type PricedPurchase = Omit<Purchase, 'packageType'> & {amount: number};

/**
 * Holds what the user has chosen to pay for, with its sum, as both were at that press.
 * Gives the function that opens the payment dialog, and the dialog's properties.
 */
export function usePurchase(packageType: Purchase['packageType'], onPaid?: () => void) {
  const refreshCredit = useCreditContext(credits => credits.refreshCredit);
  const refreshCreditDetail = useCreditContext(credits => credits.refreshCreditDetail);
  const [purchase, setPurchase] = useState<PricedPurchase>();
  const onClose = () => setPurchase(undefined);

  const dialog: CreditQrcodeModalProps = {
    amount: 0,
    ...purchase,
    packageType,
    isOpen: purchase !== undefined,
    onClose,
    async onSuccess() {
      onClose();
      onPaid?.();
      await refreshCredit();
      await refreshCreditDetail();
      console.log('credit refreshed');
    },
    onError(reason) {
      onClose();
      // A toast takes the place of the one before it, which gave the reason.
      showToast(reason ? `${reason}\n${FAILED}` : FAILED, 'error');
    },
  };
  return {payFor: (chosen: PricedPurchase) => setPurchase(chosen), dialog};
}

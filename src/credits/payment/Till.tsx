import {useEffect} from 'react';
import {showToast} from '@/core/toast';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {CreditQrcodeModal} from './CreditQrcodeModal';
import {closeTill, useTill} from './tillStore';

/** The one till. The root of the pages that sell something shows it. */
export function Till({onReadAgreement}: {onReadAgreement?: () => void}) {
  const purchase = useTill();
  const refreshCredit = useCreditContext(credits => credits.refreshCredit);
  useEffect(() => closeTill, []);

  return (
    <CreditQrcodeModal
      packageType="points"
      amount={0}
      {...purchase}
      isOpen={purchase !== undefined}
      onClose={closeTill}
      onReadAgreement={onReadAgreement}
      onSuccess={() => {
        closeTill();
        purchase?.onPaid?.();
      }}
      onError={told => {
        closeTill();
        // Another window may have been quicker.
        void refreshCredit();
        showToast(told, 'error');
      }}
    />
  );
}

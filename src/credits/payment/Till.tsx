import {useEffect} from 'react';
import {showToast} from '@/core/toast';
import {useContractFirst} from '../useContractFirst';
import {CreditQrcodeModal} from './CreditQrcodeModal';
import {closeTill, useTill} from './tillStore';
import {CONTRACT_RUNS} from './useMayPay';

/** The one till. The root of the pages that sell something shows it. */
export function Till({onReadAgreement}: {onReadAgreement?: () => void}) {
  const purchase = useTill();
  const contract = useContractFirst(CONTRACT_RUNS);
  useEffect(() => closeTill, []);

  return (
    <>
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
          if (told === CONTRACT_RUNS) contract.tell();
          else showToast(told, 'error');
        }}
      />
      {contract.dialogs}
    </>
  );
}

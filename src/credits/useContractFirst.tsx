import {useState} from 'react';
import {formatUtcToLocal} from '@/core/time';
import {showToast} from '@/core/toast';
import {useCreditContext, useCreditStore} from '@/state/credits/CreditProvider';
import {isRunning} from '@/state/credits/membership';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {useOneTask} from '@/ui/useOneTask';
import {CreditSubscriptionModal, packageOf, titleOf} from './CreditSubscriptionModal';

/**
 * For a step that a running automatic renewal would turn against the user: it is taken only where there is none. Else
 * the renewal is named, with `reason` for what would happen, and the way to end it. For a dialog, say whether it is open.
 */
export function useContractFirst(reason: string, isOpen?: boolean) {
  const credits = useCreditStore();
  const contract = useCreditContext(state => state.wechatSubscription);
  const memberPackage = useCreditContext(packageOf);
  const [shown, setShown] = useState<'notice' | 'contract'>();
  const tell = () => setShown('notice');
  const close = () => setShown(undefined);
  const {run} = useOneTask(isOpen);

  const takeStep = (step: () => void) =>
    run(async isStillOpen => {
      // It may have been signed or ended on another device.
      const isKnown = await credits.getState().refreshCredit();
      if (!isStillOpen()) return;
      if (!isKnown) showToast('暂时无法确认自动续费的状态，请稍后重试', 'error');
      else if (isRunning(credits.getState().wechatSubscription)) tell();
      else step();
    });

  const {next_deduct_at: next} = contract ?? {};
  const date = next ? `，下次扣款 ${formatUtcToLocal(next, 'yyyy/mm/dd')}` : '';
  const dialogs = (
    <>
      <GeneralModal
        visible={shown === 'notice'}
        onClose={close}
        type="confirm"
        title="自动续费仍在生效"
        description={`${titleOf(memberPackage)}${date}。${reason}`}
        confirmText="订阅管理"
        onConfirm={() => setShown('contract')}
      />
      <CreditSubscriptionModal isOpen={shown === 'contract'} onClose={close} subscription={contract} />
    </>
  );
  return {takeStep, tell, dialogs};
}

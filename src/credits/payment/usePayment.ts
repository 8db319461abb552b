import {useEffect, useEffectEvent, useRef, useState} from 'react';
import {
  createRechargeMemberSubscribePay,
  createRechargePackagePay,
  getRechargeStatus,
  type PaymentOrder,
  type PayType,
} from '@/api/credits';
import type {ClientResult} from '@/api/results';
import {useAuthContext} from '@/core/session/AuthProvider';
import {showToast} from '@/core/toast';
import {useCreditContext} from '@/state/credits/CreditProvider';
import type {PlanType} from '@/state/credits/membership';

const POLL_MS = 3000;

/** What is bought. */
export interface Purchase {
  packageType: 'points' | 'vip';
  packageCode?: string;
  count?: number;
  memberKey?: string;
  membershipPlanType?: PlanType;
}

export interface PaymentProps extends Purchase {
  isOpen: boolean;
  onSuccess: () => void;
  /** With the reason when the order was refused, without one when the payment failed. */
  onError: (reason?: string) => void;
}

/** From the user's consent to the end of one payment: one order for each opening and way of paying. */
export function usePayment(props: PaymentProps) {
  const {isOpen, packageType, packageCode = '', count = 1, memberKey, membershipPlanType} = props;
  const session = useAuthContext(auth => auth.authData);
  const orderContract = useCreditContext(credits => credits.createWechatMonthlyContractOrder);
  const refreshCredit = useCreditContext(credits => credits.refreshCredit);

  const isContract = packageType === 'vip' && membershipPlanType === 'monthly';
  const [payType, setPayType] = useState<PayType>('alipay');
  if (isOpen && isContract && payType !== 'wechat') setPayType('wechat');
  const [hasAgreed, setHasAgreed] = useState(false);

  // Names all that an order depends on, so that a code never shows for anything else.
  const wanted =
    isOpen && hasAgreed && session
      ? JSON.stringify([session.userId, packageType, packageCode, count, memberKey, isContract, payType])
      : undefined;
  const [held, setHeld] = useState<{wanted: string; order: PaymentOrder}>();
  if (held && held.wanted !== wanted) setHeld(undefined);

  const createOrder = useEffectEvent(async (): Promise<ClientResult<PaymentOrder>> => {
    if (packageType === 'points')
      return createRechargePackagePay({package_code: packageCode, pay_type: payType, count}, session);
    if (!memberKey) return {success: false, error: '会员套餐信息缺失，请刷新后重试'};
    if (isContract) return orderContract(memberKey);
    return createRechargeMemberSubscribePay({member_key: memberKey, pay_type: payType}, session);
  });
  const askStatus = useEffectEvent(({bizOrderNo}: PaymentOrder) => getRechargeStatus(bizOrderNo, session));
  const succeed = useEffectEvent(() => props.onSuccess());
  const fail = useEffectEvent((reason?: string) => props.onError(reason));
  const isUndecided = useRef(false);

  useEffect(() => {
    if (!wanted) return;
    let isCurrent = true;
    let poll: ReturnType<typeof setInterval> | undefined;
    const stop = () => {
      isCurrent = false;
      clearInterval(poll);
    };

    async function check(order: PaymentOrder) {
      const status = (await askStatus(order)).data?.status;
      if (!isCurrent || (status !== 'success' && status !== 'failed')) return;
      stop();
      isUndecided.current = false;
      if (status === 'success') succeed();
      else fail();
    }

    // A step later: an effect that is undone at once, as in development, must not cost an order.
    queueMicrotask(async () => {
      if (!isCurrent) return;
      const {data: order, error} = await createOrder();
      if (!isCurrent) return;
      if (!order) {
        const reason = error || '生成支付订单失败，请稍后重试';
        console.error('[payment] No order:', reason);
        showToast(reason, 'error');
        fail(reason);
        return;
      }
      isUndecided.current = true;
      setHeld({wanted, order});
      poll = setInterval(() => void check(order), POLL_MS);
    });
    return stop;
  }, [wanted]);

  // Who closes the dialog between paying and the next question has paid all the same.
  useEffect(() => {
    if (!isOpen) return;
    return () => {
      if (isUndecided.current) void refreshCredit();
      isUndecided.current = false;
    };
  }, [isOpen, refreshCredit]);

  return {
    isContract,
    payType,
    setPayType,
    /** Counts only with a session: without one there is nothing to pay. */
    hasAgreed: hasAgreed && session !== null,
    agree: () => setHasAgreed(true),
    order: held?.order,
  };
}

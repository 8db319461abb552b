import {useEffect, useEffectEvent, useState} from 'react';
import {
  createRechargeMemberSubscribePay,
  createRechargePackagePay,
  type PaymentOrder,
  type PayType,
} from '@/api/credits';
import type {ClientResult} from '@/api/results';
import {refusalText} from '@/core/request/failureText';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useCreditContext} from '@/state/credits/CreditProvider';
import type {PlanType} from '@/state/credits/membership';
import type {OnDecided} from '@/state/credits/payments';
import {useMayPay} from './useMayPay';

/** What is bought. */
export interface Purchase {
  packageType: 'points' | 'vip';
  packageCode?: string;
  count?: number;
  memberKey?: string;
  membershipPlanType?: PlanType;
  /** Of each further month of a membership that renews itself, in yuan. */
  renewalPrice?: number;
}

export interface PaymentProps extends Purchase {
  isOpen: boolean;
  onSuccess: () => void;
  /** With what to tell the user. */
  onError: (told: string) => void;
}

const FAILED = '支付失败，请稍后重试';

/** From the user's consent to the end of one payment: one order for each opening and way of paying. */
export function usePayment(props: PaymentProps) {
  const {isOpen, packageType, packageCode = '', count = 1, memberKey, membershipPlanType} = props;
  const session = useAuthContext(auth => auth.authData);
  const orderContract = useCreditContext(credits => credits.createWechatMonthlyContractOrder);
  const followPayment = useCreditContext(credits => credits.followPayment);
  const attendPayments = useCreditContext(credits => credits.attendPayments);

  const isContract = packageType === 'vip' && membershipPlanType === 'monthly';
  const [payType, setPayType] = useState<PayType>('alipay');
  if (isOpen && isContract && payType !== 'wechat') setPayType('wechat');
  // Whoever lets money be taken month by month agrees to each such contract. For the rest one consent does.
  const [consent, setConsent] = useState<'contract' | 'terms'>();
  if (!isOpen && consent === 'contract') setConsent('terms');
  const hasAgreed = consent === 'contract' || (consent === 'terms' && !isContract);
  const [attempt, setAttempt] = useState(1);

  // Names all that an order depends on, so that a code never shows for anything else.
  const wanted =
    isOpen && session
      ? JSON.stringify({
          userId: session.userId,
          hasAgreed,
          packageType,
          packageCode,
          count,
          memberKey,
          isContract,
          payType,
          attempt,
        })
      : undefined;
  const [held, setHeld] = useState<{wanted: string; order?: PaymentOrder; trouble?: string}>();
  if (held && held.wanted !== wanted) setHeld(undefined);

  const createOrder = useEffectEvent(async (): Promise<ClientResult<PaymentOrder>> => {
    if (packageType === 'points')
      return createRechargePackagePay({package_code: packageCode, pay_type: payType, count}, session);
    if (!memberKey) return {success: false, error: '会员套餐信息缺失，请刷新后重试'};
    if (isContract) return orderContract(memberKey);
    return createRechargeMemberSubscribePay({member_key: memberKey, pay_type: payType}, session);
  });
  const fail = useEffectEvent((told: string) => props.onError(told));
  const mayPay = useEffectEvent(useMayPay(props));

  const decide = useEffectEvent<OnDecided>(({orderNo}, isPaid, reason) => {
    if (isPaid) props.onSuccess();
    else if (orderNo === held?.order?.bizOrderNo) props.onError(reason ?? FAILED);
  });
  useEffect(
    () => (isOpen ? attendPayments((...decision) => decide(...decision)) : undefined),
    [attendPayments, isOpen],
  );

  useEffect(() => {
    if (!wanted) return;
    let isCurrent = true;
    // A step later: an effect that is undone at once, as in development, must not cost an order.
    queueMicrotask(async () => {
      if (!isCurrent) return;
      const isAllowed = await mayPay();
      if (!isCurrent || !hasAgreed || isAllowed === false) return;
      if (!isAllowed) return setHeld({wanted, trouble: '暂时无法确认您的账户状态'});
      const {data: order, error, noAnswer} = await createOrder();
      if (!isCurrent) return;
      if (order) followPayment({orderNo: order.bizOrderNo, kind: packageType, placedAt: Date.now()});
      if (order || noAnswer) return setHeld({wanted, order, trouble: error});
      const reason = refusalText(error, '生成支付订单失败，请稍后重试');
      console.error('[payment] No order:', reason);
      fail(reason);
    });
    return () => {
      isCurrent = false;
    };
  }, [followPayment, hasAgreed, packageType, wanted]);

  return {
    isContract,
    payType,
    setPayType,
    /** Counts only with a session: without one there is nothing to pay. */
    hasAgreed: hasAgreed && session !== null,
    agree: () => setConsent(isContract ? 'contract' : 'terms'),
    order: held?.order,
    /** Why there is no order, when it may be asked for again. Without a code nothing can have been paid. */
    trouble: held?.trouble,
    tryAgain: () => setAttempt(attempt + 1),
  };
}

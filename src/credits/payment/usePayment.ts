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
import {useCreditContext, useCreditStore} from '@/state/credits/CreditProvider';
import {isPayingForMembership, type OnDecided} from '@/state/credits/payments';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {quoteOf, type Price, type Purchase} from './quote';
import {payeeOf, useMayPay} from './useMayPay';

export interface PaymentProps extends Purchase, Price {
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
  const credits = useCreditStore();
  const orderContract = useCreditContext(credits => credits.createWechatMonthlyContractOrder);
  const attendPayments = useCreditContext(credits => credits.attendPayments);

  const team = useNavigationContext(payeeOf);
  const isPaying = useCreditContext(state => isPayingForMembership(state, team));
  /** The till shows this in place of a code, also when that payment is one of another window. */
  const isConfirming = isOpen && packageType === 'vip' && isPaying;

  const isContract = packageType === 'vip' && membershipPlanType === 'monthly';
  const [payType, setPayType] = useState<PayType>('alipay');
  if (isOpen && isContract && payType !== 'wechat') setPayType('wechat');
  // Whoever lets money be taken month by month agrees to each such contract. For the rest one consent does.
  const [consent, setConsent] = useState<'contract' | 'terms'>();
  if (!isOpen && consent === 'contract') setConsent('terms');
  const hasAgreed = consent === 'contract' || (consent === 'terms' && !isContract);
  const [attempt, setAttempt] = useState(1);
  /** The price now, when it is no longer that of the press which opened the till. */
  const [newPrice, setNewPrice] = useState<Price>();
  if (!isOpen && newPrice) setNewPrice(undefined);
  const {amount, renewalPrice = amount} = newPrice ?? props;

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

  /** Gives nothing when the user has to agree to another price first. */
  const createOrder = useEffectEvent(async (): Promise<ClientResult<PaymentOrder> | undefined> => {
    if (packageType === 'vip' && !memberKey) return {success: false, error: '会员套餐信息缺失，请刷新后重试'};
    const quote = quoteOf(props, credits.getState());
    if (!quote) return {success: false, error: '该套餐已下架，请重新选择'};
    if (quote.amount !== amount || (isContract && quote.renewalPrice !== renewalPrice)) {
      setNewPrice(quote);
      setConsent(undefined);
      return undefined;
    }
    if (!hasAgreed) return undefined;
    if (packageType === 'points')
      return createRechargePackagePay({package_code: packageCode, pay_type: payType, count}, session);
    const member_key = quote.memberKey ?? '';
    if (isContract) return orderContract(member_key);
    return createRechargeMemberSubscribePay({member_key, pay_type: payType}, session);
  });
  const follow = useEffectEvent((orderNo: string) =>
    credits.getState().followPayment({orderNo, kind: packageType, team}),
  );
  const fail = useEffectEvent((told: string) => props.onError(told));
  const mayPay = useEffectEvent(useMayPay(props));

  const decide = useEffectEvent<OnDecided>(({orderNo, kind}, isPaid, reason) => {
    if (kind !== packageType) return;
    if (isPaid) return props.onSuccess();
    const isAwaited = held?.order
      ? orderNo === held.order.bizOrderNo
      : isConfirming && !isPayingForMembership(credits.getState(), team);
    if (isAwaited) props.onError(reason ?? FAILED);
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
      if (!isCurrent || isAllowed === false) return;
      if (!isAllowed) return hasAgreed ? setHeld({wanted, trouble: '暂时无法确认您的账户状态'}) : undefined;
      const answer = await createOrder();
      if (!isCurrent || !answer) return;
      const {data: order, error, noAnswer} = answer;
      if (order) follow(order.bizOrderNo);
      if (order || noAnswer) return setHeld({wanted, order, trouble: error});
      const reason = refusalText(error, '生成支付订单失败，请稍后重试');
      console.error('[payment] No order:', reason);
      fail(reason);
    });
    return () => {
      isCurrent = false;
    };
  }, [hasAgreed, wanted]);

  return {
    amount,
    renewalPrice,
    isNewPrice: newPrice !== undefined,
    isConfirming,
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

import {listOf, rowsOf} from '@/core/readers';
import {
  readInvitationCode,
  readMemberPackage,
  readNotifyMessage,
  readPaymentOrder,
  readPointsAccount,
  readPointsFlow,
  readPointsPackage,
} from './creditRecords';
import {
  codeResult,
  resultOf,
  resultWithBody,
  type ClientResult,
  type CodedBody,
  type PageNumbers,
} from './results';
import type {TokenHolder} from './send';

/** Point counts may arrive as numbers or as numeric text. */
export type Points = number | string;

export type PayType = 'alipay' | 'wechat';

export interface PaymentOrder {
  /** The text that is drawn as the QR code. */
  payBody: string;
  bizOrderNo: string;
}

export interface PaymentStatus {
  /** "success", "failed", or anything else while the payment is open. */
  status: string;
}

export interface MembershipAccount {
  /** 4 basic, 5 standard, 6 premium, 3 unlimited; any other is the free tier. */
  member_type: number;
  member_expired: boolean;
  member_expire_at: string;
  /** Discounts show while this lies ahead. */
  package_discount_expire_at?: string;
}

type WechatSubscriptionStatus = 'PENDING_SIGN' | 'SIGNED' | 'TERMINATED';

export const WECHAT_SUBSCRIPTION_STATUS_LABEL: Readonly<Record<WechatSubscriptionStatus, string>> = {
  PENDING_SIGN: '待签约',
  SIGNED: '生效中',
  TERMINATED: '已结束',
};

/** The contract behind a membership that renews itself each month. */
export interface WechatSubscription {
  id: number;
  status: WechatSubscriptionStatus;
  member_package_id: number;
  next_deduct_at: string;
  signed_at?: string;
  created_at: string;
  contract_code: string;
}

export interface PointsAccount {
  account: MembershipAccount;
  wechat_subscription: WechatSubscription | null;
  available_points: Points;
  month_used_points: Points;
  /** The organisation's monthly limit for this user. */
  quota: {quota_enabled: boolean; quota_points: Points | null};
}

/** One entry of the points ledger. */
export interface PointsFlow {
  id?: number | string;
  flow_no: string;
  title: string;
  created_at: string;
  /** Above 0 a gain. */
  total_points: Points;
  expire_at?: string;
  points_details: {title: string; points: Points}[];
}

export interface PointsFlowPage {
  items: PointsFlow[];
  total: number;
  page: number;
  page_size: number;
}

export interface PointsPackage {
  package_code: string;
  /** In yuan. */
  package_price: number;
  package_points: number;
}

export interface MemberPackage {
  id?: number;
  member_type?: number;
  title?: string;
  /** "free", or "basic", "standard" or "premium" with the billing period behind it. */
  member_key: string;
  member_price?: number;
  member_original_price?: number;
  first_month_price?: number;
  member_points?: number;
  /** Lines of markup: "标题", "> 副标题", ">> 要点". */
  description?: string;
}

export interface PersonalInvitationCode {
  code: string;
  /** True once the user has redeemed somebody else's code. */
  is_bound_invitation_code: boolean;
}

/** News of a reward. */
export interface NotifyMessage {
  id: number;
  type: 'inviter' | 'free' | 'subscription' | 'invitee' | 'questionnaire';
  created_at: string;
}

interface NotifyMessages {
  notify_messages: NotifyMessage[] | undefined;
  questionnaire_records: unknown[] | undefined;
}

type Wrapped<Data> = {data?: Data | null};

/** Every POST of this resource declares JSON, also one without a body. */
const post = (path: string, auth: TokenHolder, body?: object) =>
  ({method: 'POST', path, body, isJson: true, auth}) as const;

const dataOf = <Data>(body: Wrapped<Data>) => body.data ?? undefined;

const orderOf = (body: Wrapped<PaymentOrder>) => readPaymentOrder(body.data);

export function getRechargeStatus(orderNo: string, auth?: TokenHolder): Promise<ClientResult<PaymentStatus>> {
  const request = {path: '/recharge/status', query: {order_no: orderNo}, auth};
  return resultWithBody('查询充值状态失败', request, dataOf<PaymentStatus>);
}

export function getRechargePackages(
  packageType: string,
  auth?: TokenHolder,
): Promise<ClientResult<PointsPackage[]>> {
  const request = {path: '/recharge/packages', query: {package_type: packageType}, auth};
  return resultWithBody('获取充值套餐失败', request, ({data}: Wrapped<unknown>) =>
    rowsOf(readPointsPackage, data),
  );
}

/** For code around the app. */
export function getRechargeMemberPackages(
  memberType: number,
  auth?: TokenHolder,
): Promise<ClientResult<MemberPackage[]>> {
  const request = {path: '/recharge/member/packages', query: {member_type: memberType}, auth};
  return resultWithBody('获取会员套餐失败', request, ({data}: Wrapped<unknown>) =>
    rowsOf(readMemberPackage, data),
  );
}

/** The memberships that this user can buy now. */
export function getPurchasableVipInfo(
  auth?: TokenHolder,
): Promise<ClientResult<{packages: MemberPackage[]}>> {
  const request = {path: '/recharge/member/packages/purchasable', auth};
  return resultWithBody('获取可购买会员套餐失败', request, ({data}: Wrapped<{packages: unknown}>) => {
    const packages = listOf(readMemberPackage)(data?.packages);
    return packages && {packages};
  });
}

export function createRechargePackagePay(
  order: {package_code: string; pay_type: PayType; count: number},
  auth?: TokenHolder,
): Promise<ClientResult<PaymentOrder>> {
  const request = post('/recharge/package/pay', auth, order);
  return resultWithBody('创建支付订单失败', request, orderOf);
}

export function createRechargeMemberSubscribePay(
  order: {member_key: string; pay_type: PayType},
  auth?: TokenHolder,
): Promise<ClientResult<PaymentOrder>> {
  const request = post('/recharge/member/subscribe/pay', auth, order);
  return resultWithBody('创建会员支付订单失败', request, orderOf);
}

export function createWechatMonthlyContractOrder(
  order: {member_key: string},
  auth?: TokenHolder,
): Promise<ClientResult<PaymentOrder>> {
  const path = '/recharge/subscriptions/wechat/contract-order';
  return resultWithBody('创建微信连续包月签约订单失败', post(path, auth, order), orderOf);
}

/** Ends the contract, so that the membership no longer renews itself. */
export function terminateWechatSubscription(auth?: TokenHolder): Promise<ClientResult> {
  const request = post('/recharge/subscriptions/wechat/terminate', auth);
  return codeResult('取消自动续费失败', request, body => body.data);
}

export function getPointsAccount(userId: string, auth?: TokenHolder): Promise<ClientResult<PointsAccount>> {
  const request = {path: `/users/${userId}/points`, auth};
  return resultWithBody('获取积分账户失败', request, ({data}: Wrapped<unknown>) => readPointsAccount(data));
}

/** A page of the ledger, the newest entry first. */
export function getPointsFlows(
  userId: string,
  page = 1,
  page_size = 20,
  auth?: TokenHolder,
): Promise<ClientResult<PointsFlowPage>> {
  type Body = Wrapped<{items?: unknown}> & PageNumbers;
  const request = {path: `/users/${userId}/points/flows`, query: {page, page_size}, auth};
  return resultOf('获取积分流水失败', request, (body?: Body | null) => ({
    items: rowsOf(readPointsFlow, body?.data?.items),
    total: body?.total || 0,
    page: body?.page || page,
    page_size: body?.page_size || page_size,
  }));
}

export function getPersonalInvitationCode(auth?: TokenHolder): Promise<ClientResult<PersonalInvitationCode>> {
  const request = {path: '/invitation-code/personal', auth};
  return codeResult('获取个人邀请码失败', request, body => readInvitationCode(body.data));
}

/** Redeems another user's code for the reward. */
export function activateInvitationReward(body: {code: string}, auth?: TokenHolder): Promise<ClientResult> {
  const request = post('/invitation-code/activate-reward', auth, body);
  return codeResult('激活邀请码奖励失败', request, reply => reply.data);
}

export function getNotifyMessages(auth?: TokenHolder): Promise<ClientResult<NotifyMessages>> {
  type Body = CodedBody & {questionnaire_records?: unknown[]};
  return codeResult('获取通知消息失败', {path: '/notify-messages', auth}, (body: Body) => ({
    notify_messages: listOf(readNotifyMessage)(body.data),
    questionnaire_records: body.questionnaire_records,
  }));
}

export function deleteNotifyMessage(noticeId: number, auth?: TokenHolder): Promise<ClientResult<null>> {
  const path = `/notify-messages/${noticeId}`;
  return codeResult('删除通知消息失败', {method: 'DELETE', path, auth}, () => null);
}

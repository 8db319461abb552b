import type {MembershipAccount, WechatSubscription} from '@/api/credits';
import {getEnvVar} from '@/core/env';
import {parseServerTime} from '@/core/time';
import type {CreditState} from './creditStore';

/** 0 trial or expired, 1 basic, 2 standard, 3 premium, 4 unlimited. */
export type MembershipTier = 0 | 1 | 2 | 3 | 4;

/** How a membership is paid: "monthly" renews itself through a WeChat contract. */
export type PlanType = 'monthly' | 'yearly' | 'single_month';

const TIER_OF_MEMBER_TYPE: Readonly<Record<number, MembershipTier>> = {4: 1, 5: 2, 6: 3, 3: 4};

export const UNLIMITED_TIER = 4;

export const TIER_LABELS = ['体验会员', '基础会员', '标准会员', '高级会员', '无限畅享'] as const;

export const tierOf = (account: MembershipAccount | null): MembershipTier =>
  !account || account.member_expired ? 0 : (TIER_OF_MEMBER_TYPE[account.member_type] ?? 0);

export const HAS_MONTHLY_PRICES = getEnvVar('EXPO_PUBLIC_ENABLE_MONTHLY_PRICE', 'false') === 'true';

/** The moment at which the account's discount ends; not a number when it has none. */
export function offerEndOf(account: MembershipAccount | null): number {
  const end = account?.package_discount_expire_at;
  return end ? parseServerTime(end).getTime() : NaN;
}

/**
 * The end of the user's discount, if it was running when the prices were last read. The clock alone does not end it:
 * they must not change under the eyes of somebody who is choosing.
 */
export function runningOfferEnd({account, plansReadAt}: CreditState): number | undefined {
  const end = offerEndOf(account);
  return HAS_MONTHLY_PRICES && end > plansReadAt ? end : undefined;
}

/** All of an account that decides which memberships it can buy, and at which price. */
export const standingOf = (account: MembershipAccount | null): string =>
  [tierOf(account), account?.package_discount_expire_at].join();

const FIRST_MONTHS: readonly string[] = [
  'basic_monthly_discount',
  'standard_monthly_discount',
  'premium_monthly_discount',
];

/** Until when the account has its membership or its trial. Nothing once that is over. */
export const membershipEndOf = (account: MembershipAccount | null): string | undefined =>
  (account && !account.member_expired && account.member_expire_at) || undefined;

/** The cheapest plan whose first month is still open to the user; none above the highest one. */
export const firstMonthOf = (account: MembershipAccount | null): string | undefined =>
  FIRST_MONTHS[tierOf(account)];

/** Whether the contract will go on taking money. */
export const isRunning = (contract: WechatSubscription | null | undefined): boolean =>
  contract?.status === 'SIGNED';

import type {MemberPackage} from '@/api/credits';
import type {LoadPhase} from '@/core/loadPhase';
import type {CreditState} from '@/state/credits/creditStore';
import {runningOfferEnd, type MembershipTier, type PlanType} from '@/state/credits/membership';
import type {ThemeColors} from '@/ui/ColorThemeProvider';

export interface Plan {
  /** How the names of its packages begin. */
  key: 'basic' | 'standard' | 'premium';
  tier: 1 | 2 | 3;
  title: string;
  subtitle: string;
  color: keyof ThemeColors;
  /** The plan below, all of whose benefits this one has too. */
  includes?: {name: string; color: keyof ThemeColors};
}

export const BASIC: Plan = {
  key: 'basic',
  tier: 1,
  title: '会员基础版',
  subtitle: '小团队起步，低成本试水',
  color: 'BRAND_1',
};
export const STANDARD: Plan = {
  key: 'standard',
  tier: 2,
  title: '会员标准版',
  subtitle: '深度背调公司、基础客户开发',
  color: 'BASIC_BLUE',
  includes: {name: '基础版会员', color: 'BRAND_1'},
};
export const PREMIUM: Plan = {
  key: 'premium',
  tier: 3,
  title: '会员高级版',
  subtitle: '深度客户开发、精细化客户管理',
  color: 'PINK',
  includes: {name: '标准版会员', color: 'BASIC_BLUE'},
};

/** A plan as it is sold to one user for one way of paying. Any of its prices may be missing. */
export interface PlanOffer extends Plan {
  packageInfo: MemberPackage | undefined;
  unit: '/年' | '/月';
  listPrice: number | undefined;
  regularPrice: number | undefined;
  /** Now, for this user: the first month's price is for somebody who does not have the plan yet. */
  price: number | undefined;
  isReduced: boolean;
  hasFirstMonthPrice: boolean;
  isRenewal: boolean;
  /** The price, as the one sum for the button, the till and its code. None for a plan that he can't buy. */
  dueNow: number | undefined;
}

/** What stands before a choice of plans: nothing is priced before both the user's plan and the offers are known. */
export function offersPhase({accountPhase, plansPhase}: CreditState): LoadPhase {
  const phases = [accountPhase, plansPhase];
  return phases.find(phase => phase === 'failed') ?? phases.find(phase => phase === 'unread') ?? 'read';
}

/**
 * By which package a plan is sold now. The user's discount decides where there is a reduced one beside the regular one;
 * where only one is for sale, that is it.
 */
export function packageFor({key}: Plan, type: PlanType, credits: CreditState): MemberPackage | undefined {
  const offers = credits.purchasableVipInfo;
  const regular = offers[`${key}_${type}`];
  const reduced = type === 'monthly' ? offers[`${key}_monthly_discount`] : undefined;
  return runningOfferEnd(credits) === undefined ? (regular ?? reduced) : (reduced ?? regular);
}

export function offerOf(
  plan: Plan,
  packageInfo: MemberPackage | undefined,
  type: PlanType,
  userTier: MembershipTier,
): PlanOffer {
  const regularPrice = packageInfo?.member_price;
  const listPrice = packageInfo?.member_original_price;
  const isNew = plan.tier > userTier;
  const price = (type === 'monthly' && isNew && packageInfo?.first_month_price) || regularPrice;
  const isOnSale = Boolean(price && regularPrice) && plan.tier >= userTier;
  return {
    ...plan,
    packageInfo,
    unit: type === 'yearly' ? '/年' : '/月',
    listPrice,
    regularPrice,
    price,
    isReduced: Boolean(listPrice && price && listPrice > price),
    hasFirstMonthPrice: price !== regularPrice,
    isRenewal: userTier === plan.tier,
    dueNow: isOnSale ? price : undefined,
  };
}

import type {CreditState} from '@/state/credits/creditStore';
import {tierOf, type PlanType} from '@/state/credits/membership';
import {BASIC, offerOf, packageFor, PREMIUM, STANDARD} from '../plans/plans';

/** What is bought. */
export interface Purchase {
  packageType: 'points' | 'vip';
  packageCode?: string;
  count?: number;
  memberKey?: string;
  membershipPlanType?: PlanType;
}

/** What it costs this user. */
export interface Price {
  /** In yuan, for all that is bought. */
  amount: number;
  /** Of each further month of a membership that renews itself, in yuan. */
  renewalPrice?: number;
}

interface Quote extends Price {
  /** The name of a plan's package changes with the discount. */
  memberKey?: string;
}

/** The price by what was last read. Nothing for what is no longer sold, or not to this user. */
export function quoteOf(
  {packageType, packageCode, count = 1, memberKey, membershipPlanType: type}: Purchase,
  credits: CreditState,
): Quote | undefined {
  if (packageType === 'points') {
    const sold = credits.creditPackageList.find(({package_code}) => package_code === packageCode);
    return sold && {amount: count * sold.package_price};
  }
  const plan = [BASIC, STANDARD, PREMIUM].find(({key}) => memberKey?.startsWith(key));
  if (!plan || !type) return undefined;
  const sold = packageFor(plan, type, credits);
  const {dueNow: amount, regularPrice} = offerOf(plan, sold, type, tierOf(credits.account));
  return amount === undefined ? undefined : {amount, renewalPrice: regularPrice, memberKey: sold?.member_key};
}
